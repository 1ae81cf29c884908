import { fetchWithRetry } from '@/lib/http'
import { newKey } from '@/offline/connection/writeKeys'

export type TestResult = { success: boolean; message: string }

/** Has the server try a service out. However that ends, there is a result to show; `failed` is that of no answer. */
export async function tryOut(url: string, failed: string, body?: object): Promise<TestResult> {
  try {
    const response = await fetchWithRetry(url, {
      method: 'POST',
      // Tried again after a lost answer, it is still the same test.
      headers: {
        Accept: 'application/json',
        'Content-Type': 'application/json',
        'Idempotency-Key': newKey(),
      },
      body: body && JSON.stringify(body),
    })
    const answer: Partial<TestResult> = await response.json().catch(() => ({}))
    const isAnswered = response.ok && typeof answer.success === 'boolean'
    return {
      success: isAnswered && answer.success === true,
      message: answer.message || (isAnswered ? '' : `Error del servidor (HTTP ${response.status})`),
    }
  } catch {
    return { success: false, message: failed }
  }
}
