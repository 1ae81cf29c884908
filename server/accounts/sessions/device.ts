import type { SessionRecord } from '@/accounts/model/sessions'

/** The first name that fits counts: every browser also claims to be some of those below it. */
const BROWSERS: [mark: RegExp, name: string][] = [
  [/Edg/, 'Edge'],
  [/OPR|Opera/, 'Opera'],
  [/SamsungBrowser/, 'Samsung Internet'],
  [/Firefox|FxiOS/, 'Firefox'],
  [/Chrome|CriOS/, 'Chrome'],
  [/Safari/, 'Safari'],
]
const PLATFORMS: [mark: RegExp, name: string][] = [
  [/iPhone|iPad/, 'iOS'],
  [/Android/, 'Android'],
  [/Windows/, 'Windows'],
  [/Mac OS/, 'macOS'],
  [/CrOS/, 'ChromeOS'],
  [/Linux/, 'Linux'],
]

const nameIn = (names: [RegExp, string][], agent: string, unknown: string) =>
  names.find(([mark]) => mark.test(agent))?.[1] ?? unknown

/** What a browser says of itself, in the words that people use. */
export function deviceOf(agent: string): SessionRecord['device'] {
  const isTablet = /iPad|Tablet/.test(agent) || (/Android/.test(agent) && !/Mobile/.test(agent))
  return {
    device_type: isTablet ? 'tablet' : /Mobi/.test(agent) ? 'mobile' : 'desktop',
    browser: nameIn(BROWSERS, agent, 'Navegador'),
    platform: nameIn(PLATFORMS, agent, 'sistema desconocido'),
  }
}
