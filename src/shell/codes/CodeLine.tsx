import clsx from 'clsx'
import type { ComponentProps, ReactNode } from 'react'
import { Button } from '@/ui/Button'
import { Input } from '@/ui/Field'

type CodeLineProps = ComponentProps<'input'> & {
  /** At the end of the field, such as a verdict. */
  mark?: ReactNode
  /** `CodeButton`s beside the field. */
  children?: ReactNode
}

/** A field for a code or serial, which no keyboard corrects, and what else reads it. */
export const CodeLine = ({ mark, className, children, ...input }: CodeLineProps) => (
  <div className="flex gap-2">
    <div className="relative min-w-0 flex-1">
      <Input
        className={clsx('font-mono', mark && 'pr-9', className)}
        autoCapitalize="characters"
        autoComplete="off"
        autoCorrect="off"
        spellCheck={false}
        {...input}
      />
      {mark && <span className="absolute inset-y-0 right-3 flex items-center">{mark}</span>}
    </div>
    {children}
  </div>
)

type CodeButtonProps = { label: string; disabled?: boolean; onClick: () => void; children: ReactNode }

export const CodeButton = ({ label, children, ...button }: CodeButtonProps) => (
  <Button
    variant="outline"
    size="icon"
    aria-label={label}
    title={label}
    className="text-primary-ink"
    {...button}
  >
    {children}
  </Button>
)
