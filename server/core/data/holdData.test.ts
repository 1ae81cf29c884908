// @vitest-environment node
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, it } from 'vitest'
import { holdData } from './holdData'

// The folder names a process that isn't its server, then one that is: only the second may keep
// others out.
it('keeps a second server out, but not because a stranger has the number of a killed one', async () => {
  const dir = mkdtempSync(join(tmpdir(), 'velora-'))
  // The parent process runs but doesn't hold this folder, so its number alone must not stop the
  // first hold.
  writeFileSync(join(dir, 'server.pid'), String(process.ppid))
  const first = await holdData(dir)
  await expect(holdData(dir)).rejects.toThrow(`Process ${process.pid} already serves`)
  await first.release()
  await (await holdData(dir)).release()
  rmSync(dir, { recursive: true })
})
