// A server that ends with the process that started it, however that one ends.
import { ownAddress } from '../../server/core/address'
import { workbook } from '../../server/core/workbooks'
import '../../server/main'

process.once('disconnect', () => process.exit())
process.send!(ownAddress())

// The first workbook waits for what reads and writes them, on a busy machine longer than a test does.
workbook('primero', [{ title: 'Nada', value: () => null }], []).catch(console.error)
