// A server that ends with the process that started it, however that one ends.
import { workbook } from '../../server/core/workbooks'
import '../../server/main'

process.stdin.on('close', () => process.exit()).resume()

// The first workbook waits for what reads and writes them, on a busy machine longer than a test does.
workbook('primero', [{ title: 'Nada', value: () => null }], []).catch(console.error)
