import type { NewsItemRecord } from '@/hr/model/news'
import { write } from '@/shell/forms/write'

/** To the archive, or back from there. */
export const moveNews = ({ id, titulo }: NewsItemRecord, action: 'archivar' | 'restaurar') =>
  write(
    'POST',
    action === 'archivar' ? route('rrhh.noticias.archivar', id) : route('rrhh.noticias.restaurar', id),
    {},
    {
      preserveScroll: true,
      preserveState: true,
      queuedAs: { title: `${action === 'archivar' ? 'Archivar' : 'Restaurar'} la noticia ${titulo}` },
    },
  )
