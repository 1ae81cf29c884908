/**
 * For what scrolls sideways: `<div ref={moreBeside}>`. While something is hidden at its right end, a soft shadow there
 * says so.
 */
export function moreBeside(box: HTMLElement | null) {
  // Tests draw without sizes.
  if (!box || typeof ResizeObserver === 'undefined') return undefined
  const look = () =>
    box.toggleAttribute('data-more', box.scrollWidth - box.clientWidth - Math.ceil(box.scrollLeft) > 1)
  const sizes = new ResizeObserver(look)
  for (const element of [box, ...box.children]) sizes.observe(element)
  box.addEventListener('scroll', look, { passive: true })
  return () => {
    sizes.disconnect()
    box.removeEventListener('scroll', look)
  }
}
