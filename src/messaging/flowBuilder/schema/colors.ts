/** Stronger than the boxes of the canvas: for lists and forms about types of steps. */
export const COLOR_CLASES: Record<string, string> = {
  blue: 'border-blue-500 bg-blue-50 dark:border-blue-400 dark:bg-blue-950',
  purple: 'border-purple-500 bg-purple-50 dark:border-purple-400 dark:bg-purple-950',
  indigo: 'border-indigo-500 bg-indigo-50 dark:border-indigo-400 dark:bg-indigo-950',
  yellow: 'border-yellow-500 bg-yellow-50 dark:border-yellow-400 dark:bg-yellow-950',
  orange: 'border-orange-500 bg-orange-50 dark:border-orange-400 dark:bg-orange-950',
  pink: 'border-pink-500 bg-pink-50 dark:border-pink-400 dark:bg-pink-950',
  green: 'border-green-500 bg-green-50 dark:border-green-400 dark:bg-green-950',
  amber: 'border-amber-500 bg-amber-50 dark:border-amber-400 dark:bg-amber-950',
  slate: 'border-slate-500 bg-slate-50 dark:border-slate-400 dark:bg-slate-950',
  lime: 'border-lime-500 bg-lime-50 dark:border-lime-400 dark:bg-lime-950',
  gray: 'border-gray-500 bg-gray-50 dark:border-gray-400 dark:bg-gray-950',
  teal: 'border-teal-500 bg-teal-50 dark:border-teal-400 dark:bg-teal-950',
  cyan: 'border-cyan-500 bg-cyan-50 dark:border-cyan-400 dark:bg-cyan-950',
  fuchsia: 'border-fuchsia-500 bg-fuchsia-50 dark:border-fuchsia-400 dark:bg-fuchsia-950',
  violet: 'border-violet-500 bg-violet-50 dark:border-violet-400 dark:bg-violet-950',
  red: 'border-red-500 bg-red-50 dark:border-red-400 dark:bg-red-950',
  emerald: 'border-emerald-500 bg-emerald-50 dark:border-emerald-400 dark:bg-emerald-950',
  sky: 'border-sky-500 bg-sky-50 dark:border-sky-400 dark:bg-sky-950',
  rose: 'border-rose-500 bg-rose-50 dark:border-rose-400 dark:bg-rose-950',
}

/**
 * Looks up by the exact key, so 'blue' gives the blue classes, while 'Blue', '' or a color not in
 * the table gives the gray ones. The gray entry therefore has to stay: the ! only tells the type
 * checker that it exists, and without it callers would get undefined. A new color needs its
 * classes written out in full in the table, as Tailwind finds class names by reading the source
 * and would miss ones put together from the color's name.
 */
export const getNodeColorClasses = (color: string): string => COLOR_CLASES[color] ?? COLOR_CLASES.gray!
