/** `met` is null for a rule that only the server can check. */
type Requirement = { label: string; met: boolean | null }

type Rule = {
  speaksOf: (text: string) => boolean
  /** None where the client can't know. */
  test: ((password: string, text: string) => boolean) | null
}

const mentions =
  (...words: string[]) =>
  (text: string) =>
    words.some(word => text.includes(word))

/** The policy arrives as sentences for people; the first rule that knows a sentence decides how it is tested. */
const RULES: Rule[] = [
  {
    speaksOf: text => text.includes('mínimo') && text.includes('caracteres'),
    test: (password, text) => password.length >= Number(text.match(/\d+/)?.[0] ?? 8),
  },
  { speaksOf: mentions('mayúscula'), test: password => /[A-Z]/.test(password) },
  { speaksOf: mentions('minúscula'), test: password => /[a-z]/.test(password) },
  { speaksOf: mentions('número'), test: password => /[0-9]/.test(password) },
  { speaksOf: mentions('especial', 'símbolo'), test: password => /[^A-Za-z0-9]/.test(password) },
  { speaksOf: mentions('reutilizar', 'últimas'), test: null },
]

/** Sentences that no rule knows are left out. */
export function checkRequirements(password: string, requirements: string[]): Requirement[] {
  return requirements.flatMap(label => {
    const text = label.toLowerCase()
    const rule = RULES.find(({ speaksOf }) => speaksOf(text))
    return rule ? [{ label, met: rule.test?.(password, text) ?? null }] : []
  })
}

export type Strength = { percent: number; label: 'Débil' | 'Media' | 'Buena' | 'Fuerte' }

export function strengthOf(requirements: Requirement[]): Strength {
  const testable = requirements.filter(({ met }) => met !== null)
  const met = testable.filter(({ met }) => met)
  const percent = Math.round((100 * met.length) / Math.max(testable.length, 1))
  return { percent, label: strengthLabel(percent) }
}

function strengthLabel(percent: number): Strength['label'] {
  if (percent <= 33) return 'Débil'
  if (percent <= 66) return 'Media'
  return percent < 100 ? 'Buena' : 'Fuerte'
}
