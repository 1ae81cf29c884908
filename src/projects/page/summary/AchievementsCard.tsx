/*
 * Shows a project's points, its progress towards achievements, the achievements already unlocked
 * and, on request, a ranking of people. All figures arrive ready in the props and are printed as
 * they come; the one piece of local state is whether the ranking is open. With no unlocked
 * achievement a short invitation takes the place of the list, and with an empty ranking both the
 * button and its list are left out.
 */
import { useState } from 'react'
import type { ProjectGamification, ProjectRankingEntry } from '@/projects/model/summary'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { ProgressBar } from '@/ui/ProgressBar'

type AchievementsCardProps = { gamificacion: ProjectGamification; ranking?: ProjectRankingEntry[] }

/**
 * The empty default lets a page without a ranking pass nothing, since the length test below needs
 * an array. Places come from the position in that array: the first entry is 1, the second 2, even
 * when their points are equal. The caller must therefore deliver the entries already sorted.
 */
export function AchievementsCard({ gamificacion, ranking = [] }: AchievementsCardProps) {
  // progreso goes unchanged to both the text and the bar, so it has to be a percentage such as 40,
  // not a fraction such as 0.4. Achievements are keyed by nombre, which must be unique among the
  // unlocked ones.
  const { puntos_total, progreso, logros_desbloqueados } = gamificacion
  // Starts closed, and is forgotten when the card unmounts.
  const [isRanked, setRanked] = useState(false)
  return (
    <Card
      title="🏆 Logros"
      action={<Badge tone="primary">{puntos_total} pts</Badge>}
      className="flex flex-col gap-3"
    >
      <div className="flex flex-col gap-1.5">
        <span className="flex justify-between text-muted-foreground">
          Progreso de logros <span className="tabular-nums">{progreso}%</span>
        </span>
        <ProgressBar value={progreso} label="Progreso de logros" />
      </div>
      {logros_desbloqueados.length === 0 ? (
        <p className="text-muted-foreground">Completa tareas para desbloquear logros</p>
      ) : (
        <ul className="flex flex-col gap-2.5">
          {logros_desbloqueados.map(({ nombre, descripcion, icono, desbloqueado_en, puntos }) => (
            <li key={nombre} className="flex items-center gap-3">
              <span className="text-xl" title={nombre} aria-hidden>
                {icono}
              </span>
              <span className="min-w-0 flex-1">
                <span className="block truncate font-medium">{nombre}</span>
                <span className="block truncate text-muted-foreground text-xs">{descripcion}</span>
                <span className="block text-muted-foreground text-xs">
                  {desbloqueado_en} · {puntos} pts
                </span>
              </span>
            </li>
          ))}
        </ul>
      )}
      {ranking.length > 0 && (
        <div className="flex flex-col gap-2 border-border border-t pt-2">
          <Button variant="ghost" size="small" className="self-start" onClick={() => setRanked(!isRanked)}>
            {isRanked ? 'Ocultar ranking' : 'Ver ranking del proyecto'}
          </Button>
          {isRanked && (
            <ol className="flex flex-col gap-1.5">
              {ranking.map(({ user_id, nombre, logros_count, puntos }, index) => (
                <li key={user_id} className="flex items-center gap-2">
                  <span className="text-muted-foreground tabular-nums">{index + 1}.</span>
                  <span className="min-w-0 flex-1 truncate">{nombre}</span>
                  <span className="text-xs">{logros_count} 🏅</span>
                  <Badge icon={null}>{puntos} pts</Badge>
                </li>
              ))}
            </ol>
          )}
        </div>
      )}
    </Card>
  )
}
