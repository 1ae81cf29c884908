/*
 * Holds the result and errors of a calculation and the calls that change them. Calculate empties
 * the errors, then runs ask under the busy flag and answers whether a new result came in; clear
 * drops everything.
 */
import { useState } from 'react'
import type { PayrollResultRecord } from '@/hr/model/payroll'
import { request } from '@/lib/http'
import { useBusy } from '@/shell/forms/useBusy'

type Answer = Partial<PayrollResultRecord> & { error?: unknown; errors?: Record<string, string | string[]> }

const FAILED = 'Error al calcular liquidación'

/** Asks the server for a month's pay. A result stays until the next one: neither a refusal nor silence is a payslip. */
export function usePayroll(url: string | null | undefined) {
  const [result, setResult] = useState<PayrollResultRecord | null>(null)
  const [error, setError] = useState<string | null>(null)
  const [errors, setErrors] = useState<Record<string, string>>({})
  const { busy, run } = useBusy<boolean>()

  const ask = async (address: string, body: object): Promise<boolean> => {
    try {
      const { ok, data } = await request<Answer>('POST', address, { body })
      // A successful status alone isn't enough: without totales the answer is treated as a
      // failure.
      if (ok && data?.totales) {
        setResult(data as PayrollResultRecord)
        return true
      }
      // Keeps one message per field, whether a text or a list came: both "a" and ["a", "b"] give
      // "a".
      const atFields = Object.entries(data?.errors ?? {}).map(([name, text]) => [name, [text].flat()[0]])
      setErrors(Object.fromEntries(atFields))
      setError(typeof data?.error === 'string' ? data.error : FAILED)
    } catch {
      setError(FAILED)
    }
    return false
  }
  const calculate = (body: object = {}, address = url): Promise<boolean> => {
    // Without an address nothing is sent, and earlier errors stay.
    if (!address) return Promise.resolve(false)
    setError(null)
    setErrors({})
    return run(() => ask(address, body))
  }
  const clear = () => {
    setResult(null)
    setError(null)
    setErrors({})
  }
  return { result, error, errors, busy, calculate, clear }
}
