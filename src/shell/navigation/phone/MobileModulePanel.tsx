/*
 * Shows the entries of the current module in a non-modal dialog over the page. The parent owns the
 * open state; the backdrop, the dialog's own closing, the way back and a followed entry all end in
 * onClose. Entries directly under the module come first, then its subgroups, whose heading is left
 * out when they hold a single entry.
 */
import { Dialog } from '@base-ui/react/dialog'
import { useBackStep } from '@/lib/wayBack'
import { findModule, type Navigation } from '../menu'
import { MobileModulePanelItem } from './MobileModulePanelItem'

type MobileModulePanelProps = {
  navigation: Navigation
  currentModule: string
  isOpen: boolean
  onClose: () => void
  onItemClick?: () => void
}

/** The phone's form of the module panel: it drops down over the page and leaves the bottom bar within reach. */
export function MobileModulePanel({
  navigation,
  currentModule,
  isOpen,
  onClose,
  onItemClick,
}: MobileModulePanelProps) {
  const module = findModule(navigation, currentModule)
  // This hook has to stand before the early return: React needs the same hooks in the same order
  // on each render, also when no module is found.
  useBackStep(isOpen, onClose, { onPhones: true })
  if (!module) return null

  // Tells the parent about the press before closing the panel; the first callback is optional.
  const follow = () => {
    onItemClick?.()
    onClose()
  }
  // Being non-modal, the dialog leaves the bottom bar usable, and without pointer dismissal a
  // press there doesn't close the panel by itself. The backdrop therefore closes it with its own
  // handler. It ends 4.25rem above the safe area, the height of the bar (h-17, 17 × 0.25rem), so
  // both must change together.
  return (
    <Dialog.Root
      open={isOpen}
      onOpenChange={open => !open && onClose()}
      modal={false}
      disablePointerDismissal
    >
      <Dialog.Portal>
        <Dialog.Backdrop
          onClick={onClose}
          className="backdrop bottom-[calc(4.25rem+env(safe-area-inset-bottom))] z-20 duration-200"
        />
        <Dialog.Popup className="fixed inset-x-2 top-[108px] z-20 max-h-[50dvh] origin-top overflow-y-auto overscroll-contain rounded-lg border border-border bg-sidebar p-2 text-sidebar-foreground shadow-float outline-none [transition:translate_300ms_ease-out,opacity_200ms] data-ending-style:-translate-y-4 data-starting-style:-translate-y-4 data-ending-style:opacity-0 data-starting-style:opacity-0">
          <Dialog.Title className="sr-only">{module.name}</Dialog.Title>
          {module.children?.map(item => (
            <MobileModulePanelItem key={item.href} item={item} onItemClick={follow} />
          ))}
          {Object.entries(module.subgroups ?? {}).map(([key, { name, icon: Icon, items }]) => (
            <section key={key}>
              {items.length > 1 && (
                <h3 className="flex items-center gap-2 px-3 pt-3 pb-1 font-semibold text-xs opacity-75">
                  <Icon className="size-3.5" />
                  {name}
                </h3>
              )}
              {items.map(item => (
                <MobileModulePanelItem key={item.href} item={item} onItemClick={follow} />
              ))}
            </section>
          ))}
        </Dialog.Popup>
      </Dialog.Portal>
    </Dialog.Root>
  )
}
