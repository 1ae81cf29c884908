import { type ChildProcess, spawn } from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { type BrowserContext, chromium } from '@playwright/test'
import { findFullBrowser } from '../../scripts/browser.mjs'

/** A browser that a test may kill, with everything that runs in it, and start again on the same device. */
export class MortalBrowser {
  private readonly device = mkdtempSync(join(tmpdir(), 'velora-device-'))
  private process: ChildProcess | undefined

  async start(): Promise<BrowserContext> {
    const program = spawn(
      findFullBrowser()!,
      [
        '--headless=new',
        '--no-sandbox',
        '--disable-gpu',
        '--no-first-run',
        '--remote-debugging-port=0',
        `--user-data-dir=${this.device}`,
        'about:blank',
      ],
      { stdio: ['ignore', 'ignore', 'pipe'] },
    )
    this.process = program
    const address = await new Promise<string>((resolve, reject) => {
      let said = ''
      program.stderr!.on('data', text => {
        said += text
        const found = /DevTools listening on (\S+)/.exec(said)?.[1]
        if (found) resolve(found)
      })
      program.once('exit', () => reject(new Error(`The browser didn't start: ${said}`)))
    })
    const browser = await chromium.connectOverCDP(address)
    return browser.contexts()[0]!
  }

  /** As when the battery ends: nothing in it gets to finish. */
  async kill(): Promise<void> {
    const { process } = this
    if (!process || process.exitCode !== null || process.signalCode !== null) return
    const isGone = new Promise(resolve => process.once('exit', resolve))
    process.kill('SIGKILL')
    await isGone
    // What it had started notices a moment later.
    await new Promise(resolve => setTimeout(resolve, 500))
  }

  async end(): Promise<void> {
    await this.kill()
    rmSync(this.device, { recursive: true, force: true, maxRetries: 5, retryDelay: 200 })
  }
}
