/** For pins. Names and numbers come from clients and staff: they enter the page as text, never as markup. */
export function element(
  className: string,
  text = '',
  styles: Partial<CSSStyleDeclaration> = {},
): HTMLElement {
  const made = document.createElement('div')
  made.className = className
  made.textContent = text
  Object.assign(made.style, styles)
  return made
}
