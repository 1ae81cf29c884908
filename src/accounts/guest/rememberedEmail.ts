/*
 * Keeps the e-mail on the device between sign-ins; signing in without remember deletes an earlier
 * one.
 */
import { readText, writeText } from '@/accounts/biometric/storedText'
import { removeStored } from '@/lib/storage'

const KEY = 'rememberedEmail'

export const rememberedEmail = () => readText(KEY) ?? ''

export function rememberEmail(email: string, remember: boolean): void {
  if (remember) writeText(KEY, email)
  else removeStored(KEY)
}
