/*
 * Draws a fixed, scaled-down mock of the panel out of plain boxes and sample text. `lookOf` turns
 * the edited settings and the mode into one `Look`, which is handed down to each section; none of
 * them reads the settings or keeps state, so a new colour shows on the next render. Colours go
 * into inline styles since they are known only at run time, while class names carry the layout.
 */
import { type Look, lookOf, type Mode } from '@/accounts/branding/look'
import type { BrandingSettings } from '@/accounts/model/branding'

type AdminPanelPreviewProps = { data: BrandingSettings; mode?: Mode }

/** The administration panel in small, in the colours being edited. */
export function AdminPanelPreview({ data, mode = 'light' }: AdminPanelPreviewProps) {
  const look = lookOf(data, mode)
  // Decides the veils as well as the label. The table's head and band take 4 and 2 percent in dark
  // mode, 3 and 1 in light; `shadeOf(false, 6)` gives `rgb(0 0 0 / 0.06)` for the top bar.
  const isDark = mode === 'dark'
  // To assistive technology the whole mock is one labelled image. `inert` keeps its contents out
  // of focus and clicks, so the sample button and menu don't act like working ones.
  return (
    <div
      role="img"
      aria-label={`Vista previa, apariencia ${isDark ? 'oscura' : 'clara'}`}
      className="overflow-hidden rounded-lg border leading-tight"
      style={{ background: look.body, borderColor: look.border, fontFamily: look.font, fontSize: 11 }}
    >
      <div inert>
        <TopBar look={look} shade={shadeOf(isDark, 6)} />
        <div className="flex h-[340px]">
          <SideMenu look={look} />
          <div className="min-w-0 flex-1">
            <PageHead look={look} />
            <div className="flex flex-col gap-3 p-3">
              <Figures look={look} />
              <Rows
                look={look}
                head={shadeOf(isDark, isDark ? 4 : 3)}
                band={shadeOf(isDark, isDark ? 2 : 1)}
              />
            </div>
          </div>
        </div>
      </div>
    </div>
  )
}

/** A veil over whatever lies behind: white on dark surfaces, black on light ones. */
const shadeOf = (isDark: boolean, percent: number) =>
  `rgb(${isDark ? '255 255 255' : '0 0 0'} / ${percent / 100})`

type BarProps = { width: number | string; height: number; color: string; opacity: number }

/** Stands for text. */
function Bar({ width, height, color, opacity }: BarProps) {
  return <div className="max-w-full rounded-sm" style={{ width, height, background: color, opacity }} />
}

/**
 * Without a logo, an accent-coloured square of the same height takes its place, so the bar keeps
 * its layout. `shade` is passed in because this component isn't told the mode.
 */
function TopBar({ look, shade }: { look: Look; shade: string }) {
  return (
    <div
      className="flex h-[44px] items-center gap-2 border-b px-3"
      style={{ background: look.navbar, borderColor: look.border }}
    >
      {look.logo ? (
        <img src={look.logo} alt="" className="h-[26px] max-w-[110px] object-contain" />
      ) : (
        <div className="size-[26px] rounded-md" style={{ background: look.accent }} />
      )}
      <div className="ml-auto h-[26px] w-[140px] min-w-0 rounded-md" style={{ background: shade }} />
      <div className="size-[26px] shrink-0 rounded-full" style={{ background: look.accent, opacity: 0.85 }} />
      <Bar width={80} height={10} color={look.navbarText} opacity={0.2} />
    </div>
  )
}

/**
 * The first entry is drawn as the current page, so reordering moves the highlight. Names double as
 * React keys and must stay unique within the list.
 */
const MODULES = ['Dashboard', 'CRM', 'WhatsApp', 'Finanzas', 'Reportes']
const SETTINGS = ['Admin Panel', 'Config']

/**
 * Only the first module gets the active colours; the other modules pass no style and inherit the
 * sidebar's text colour. Settings are toned down by mixing that colour with 40 percent
 * transparency.
 */
function SideMenu({ look }: { look: Look }) {
  return (
    <div
      className="flex w-[160px] shrink-0 flex-col gap-0.5 border-r p-2 max-phone:w-[110px]"
      style={{ background: look.sidebar, borderColor: look.border, color: look.sidebarText }}
    >
      {MODULES.map((name, index) => (
        <Entry
          key={name}
          name={name}
          mark={index === 0 ? 0.9 : 0.4}
          style={
            index === 0
              ? { background: look.activeBackground, color: look.activeText, fontWeight: 600 }
              : undefined
          }
        />
      ))}
      <div className="my-1.5 h-px" style={{ background: look.border }} />
      {SETTINGS.map(name => (
        <Entry
          key={name}
          name={name}
          mark={0.3}
          style={{ color: `color-mix(in srgb, ${look.sidebarText} 60%, transparent)` }}
        />
      ))}
    </div>
  )
}

/**
 * The square is filled with the current text colour, so it follows whatever `color` the `style`
 * sets, and `mark` then fades the square alone.
 */
function Entry({ name, mark, style }: { name: string; mark: number; style?: React.CSSProperties }) {
  return (
    <div className="flex items-center gap-2 rounded-md px-2 py-1.5" style={style}>
      <span className="size-[14px] shrink-0 rounded-sm bg-current" style={{ opacity: mark }} />
      {name}
    </div>
  )
}

function PageHead({ look }: { look: Look }) {
  return (
    <div
      className="flex items-center gap-2 border-b px-3 py-2.5"
      style={{ background: look.navbar, borderColor: look.border }}
    >
      <div className="mr-auto flex min-w-0 flex-col gap-1.5">
        <Bar width={100} height={12} color={look.navbarText} opacity={0.7} />
        <Bar width={180} height={8} color={look.navbarText} opacity={0.25} />
      </div>
      <div className="size-[28px] shrink-0 rounded-md border" style={{ borderColor: look.border }} />
      <div
        className="flex h-[28px] w-[80px] shrink-0 items-center justify-center rounded-md font-semibold text-[10px]"
        style={{ background: look.button, color: look.buttonText }}
      >
        + Nuevo
      </div>
    </div>
  )
}

function Figures({ look }: { look: Look }) {
  // `as const` keeps each row a tuple of three instead of a plain array. The label is the React
  // key and has to be unique.
  const figures = [
    ['1,284', 'Total', look.accent],
    ['847', 'Activos', look.success],
    ['23', 'Pendientes', look.warning],
  ] as const
  return (
    <div className="grid grid-cols-3 gap-2">
      {figures.map(([figure, label, color]) => (
        <div
          key={label}
          className="rounded-md border p-2"
          style={{ background: look.card, borderColor: look.border }}
        >
          <div className="font-bold text-[16px]" style={{ color }}>
            {figure}
          </div>
          <div style={{ color: look.navbarText, opacity: 0.5 }}>{label}</div>
        </div>
      ))}
    </div>
  )
}

/**
 * Head and body rows are separate grids, so they line up only while they share this template: half
 * the free width for the name, a quarter for each of the others.
 */
const COLUMNS = 'grid grid-cols-[2fr_1fr_1fr] items-center gap-2 px-2.5'

function Rows({ look, head, band }: { look: Look; head: string; band: string }) {
  // `Activo` occurs twice, so the rows are keyed by index. The badge background appends `22` to
  // the colour, an alpha of 34/255 or about 13 percent, which works only for six-digit hex
  // colours.
  const states = [
    ['Activo', look.success],
    ['Pendiente', look.warning],
    ['Activo', look.success],
  ] as const
  return (
    <div
      className="overflow-hidden rounded-md border"
      style={{ background: look.card, borderColor: look.border }}
    >
      <div className={`${COLUMNS} py-1.5 font-semibold text-[10px]`} style={{ background: head }}>
        {['Nombre', 'Estado', 'Fecha'].map(name => (
          <span key={name} style={{ color: look.navbarText, opacity: 0.5 }}>
            {name}
          </span>
        ))}
      </div>
      {states.map(([state, color], index) => (
        <div
          key={index}
          className={`${COLUMNS} border-t py-2`}
          style={{ borderColor: look.border, background: index === 1 ? band : undefined }}
        >
          <span className="flex min-w-0 items-center gap-2">
            <span
              className="size-[18px] shrink-0 rounded-full"
              style={{ background: look.accent, opacity: 0.2 }}
            />
            <Bar width={70} height={8} color={look.sidebarText} opacity={0.3} />
          </span>
          <span
            className="justify-self-start rounded-full px-1.5 py-0.5 text-[10px]"
            style={{ color, background: `${color}22` }}
          >
            {state}
          </span>
          <Bar width={40} height={8} color={look.sidebarText} opacity={0.2} />
        </div>
      ))}
    </div>
  )
}
