/*
 * Draws a miniature of the application frame, with top bar, side menu and content, straight from
 * the settings it is given. It fills in no default colours: an empty one leaves its style out, so
 * callers wanting a complete picture must resolve the colours first. The name falls back to "App".
 */
import clsx from 'clsx'
import type { Mode } from '@/accounts/branding/look'
import type { BrandingSettings } from '@/accounts/model/branding'
import { fillOf, inkOf } from '@/ui/ink'

type ThemePreviewProps = { data: BrandingSettings; mode?: Mode }

/** The frame in a few strokes, in the colours given. */
export function ThemePreview({ data, mode = 'light' }: ThemePreviewProps) {
  // Besides choosing the fields, this picks fixed tones for the bar's lower border and the content
  // text, which aren't part of the settings.
  const isDark = mode === 'dark'
  // Reads body_bg in light mode and body_bg_dark in dark mode. An empty string or null becomes
  // undefined, for which React writes no style.
  const color = (field: 'body_bg' | 'navbar_bg' | 'navbar_text' | 'sidebar_bg' | 'sidebar_text') =>
    data[isDark ? (`${field}_dark` as const) : field] || undefined
  // Expected as six hexadecimal digits, because the active menu entry appends 20 as an alpha
  // channel: #3b82f6 becomes #3b82f620, about 13% opaque. Undefined skips these styles instead of
  // building a broken colour.
  const accent = data.accent_color || undefined
  return (
    <div
      className={clsx('overflow-hidden rounded-md border border-border text-xs', mode)}
      style={{ background: color('body_bg') }}
    >
      <div
        className="flex h-10 items-center gap-2 border-b px-3 font-medium"
        style={{
          background: color('navbar_bg'),
          color: color('navbar_text'),
          borderColor: isDark ? '#374151' : '#e5e7eb',
        }}
      >
        <span className="size-4 rounded-sm" style={{ background: accent }} />
        {data.app_name || 'App'}
      </div>
      <div className="flex h-32">
        <div
          className="flex w-24 flex-col gap-1 p-2"
          style={{ background: color('sidebar_bg'), color: color('sidebar_text') }}
        >
          <span
            className="rounded-sm px-1.5 py-1"
            style={{ color: accent && inkOf(accent), background: accent && `${accent}20` }}
          >
            Dashboard
          </span>
          <span className="px-1.5 py-1">Usuarios</span>
          <span className="px-1.5 py-1">Config</span>
        </div>
        <div className="flex flex-1 flex-col gap-3 p-3" style={{ color: isDark ? '#e2e8f0' : '#1e293b' }}>
          Contenido
          <div className="flex gap-2">
            <span
              className="rounded-sm px-2 py-1 text-white"
              style={{ background: accent && fillOf(accent) }}
            >
              Botón
            </span>
            <span className="rounded-sm border px-2 py-1" style={{ borderColor: 'currentColor' }}>
              Cancel
            </span>
          </div>
        </div>
      </div>
    </div>
  )
}
