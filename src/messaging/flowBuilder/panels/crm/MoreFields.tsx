/*
 * Puts a group of form fields behind a toggle button, with the open state kept locally and the
 * first state taken from the panel's config.
 */
import { ChevronDown, ChevronUp } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { textOf, usePanel } from '@/messaging/flowBuilder/panels/parts/Panel'
import { Button } from '@/ui/Button'

/** Fields that few need. They are in sight where one of them holds something. */
export function MoreFields({ names, children }: { names: string[]; children: ReactNode }) {
  const { config } = usePanel()
  // The initializer runs once, on mount, so emptying the last filled field later does not fold the
  // group away under the user.
  const [isOpen, setOpen] = useState(() => names.some(name => textOf(config[name])))
  return (
    <>
      <Button variant="ghost" size="small" className="self-start" onClick={() => setOpen(!isOpen)}>
        {isOpen ? 'Ocultar campos opcionales' : 'Mostrar más campos'}
        {isOpen ? <ChevronUp /> : <ChevronDown />}
      </Button>
      {isOpen && children}
    </>
  )
}
