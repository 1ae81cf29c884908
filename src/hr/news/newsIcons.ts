/*
 * Picks the lucide icon for a news type; null, missing and unlisted types all come out as
 * Newspaper.
 */
import { Award, Bell, Cake, type LucideIcon, Megaphone, Newspaper, TriangleAlert } from 'lucide-react'

const ICONS: Record<string, LucideIcon> = {
  noticia: Newspaper,
  comunicado: Megaphone,
  alerta: TriangleAlert,
  aviso: Bell,
  cumpleanos: Cake,
  reconocimiento: Award,
}

export const newsIcon = (tipo: string | null | undefined): LucideIcon => ICONS[tipo ?? ''] ?? Newspaper
