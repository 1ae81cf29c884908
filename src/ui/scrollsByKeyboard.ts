/** For what scrolls and may hold no control: `<ul {...scrollsByKeyboard} className="max-h-60 overflow-y-auto">`. */
export const scrollsByKeyboard = { tabIndex: 0 } as const
