import {
  type ComponentType,
  createElement,
  type FunctionComponent,
  lazy,
  type ReactNode,
  Suspense,
  useState,
} from 'react'

/**
 * A part that loads when it is first drawn, so that the screen doesn't wait for it:
 * `onDemand(() => import('./Calendar').then(file => file.Calendar))`. Until then the stand-in is there, and a press
 * on it isn't lost: the part starts with `defaultOpen`.
 */
export function onDemand<Props extends object>(
  load: () => Promise<ComponentType<Props>>,
  standIn?: (props: Props) => ReactNode,
): FunctionComponent<Props> {
  const Part = lazy(async () => ({ default: await persistently(load) })) as unknown as ComponentType<Props>
  // biome-ignore lint/correctness/noComponentHookFactories: called once for each part, when its file loads
  return function OnDemand(props) {
    const [pressed, setPressed] = useState(false)
    const meanwhile = standIn && (
      <span className="contents" onClickCapture={() => setPressed(true)}>
        {standIn(props)}
      </span>
    )
    return (
      <Suspense fallback={meanwhile}>
        {createElement(Part, pressed ? { defaultOpen: true, ...props } : props)}
      </Suspense>
    )
  }
}

const RETRY_MS = 10_000

/**
 * A part that a lost connection kept back comes with the next one. A failure would take the whole screen down, and
 * with it what someone has entered there.
 */
export async function persistently<Result>(load: () => Promise<Result>): Promise<Result> {
  try {
    return await load()
  } catch {
    await new Promise<void>(resolve => {
      setTimeout(resolve, RETRY_MS)
      window.addEventListener('online', () => resolve(), { once: true })
    })
    return persistently(load)
  }
}
