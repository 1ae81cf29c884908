import { Component, type ComponentType, type ReactNode, useEffect, useState } from 'react'
import { fetchAskDialog } from '@/ui/ask'
import { AnchoredMenu } from '@/ui/Menu'

type Load = () => Promise<{ default: ComponentType }>

/** What areas keep beside every staff screen, such as a chat bubble or a softphone. */
const companions = Object.entries(import.meta.glob<{ default: ComponentType }>('../*/**/*.companion.tsx'))

/** Companions load once the screen stands. One that fails leaves the screen alone. */
export function Companions() {
  useEffect(() => {
    const timer = setTimeout(fetchWhatPressesOpen, 500)
    return () => clearTimeout(timer)
  }, [])
  return companions.map(([file, load]) => (
    <Alone key={file}>
      <Companion load={load} />
    </Alone>
  ))
}

/** Nobody waits for the first menu or question, or types into one that isn't there yet. */
function fetchWhatPressesOpen(): void {
  void AnchoredMenu.fetch()
  void fetchAskDialog()
}

function Companion({ load }: { load: Load }) {
  const [module, setModule] = useState<{ default: ComponentType }>()
  useEffect(() => {
    if (module) return
    const attempt = () => load().then(setModule, () => undefined)
    const timer = setTimeout(attempt, 500)
    window.addEventListener('online', attempt)
    return () => {
      clearTimeout(timer)
      window.removeEventListener('online', attempt)
    }
  }, [module, load])
  return module && <module.default />
}

class Alone extends Component<{ children: ReactNode }, { failed: boolean }> {
  state = { failed: false }
  static getDerivedStateFromError = () => ({ failed: true })
  render() {
    return this.state.failed ? null : this.props.children
  }
}
