// A server that ends with the process that started it, however that one ends.
import '../../server/main'

process.stdin.on('close', () => process.exit()).resume()
