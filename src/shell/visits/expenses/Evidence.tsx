/*
 * Shows stored photos as a wrapping row of lazily loaded thumbnails under their count. Each path
 * serves as the row's key and, through storageUrl, as image and link address, so a list must not
 * repeat one.
 */
import { storageUrl } from '@/lib/storageUrl'

/** The photos of a report, each opening in full beside the page. */
export function Evidence({ paths }: { paths: string[] }) {
  return (
    <div>
      <p className="mb-1.5 text-muted-foreground">Evidencias ({paths.length})</p>
      <ul className="flex flex-wrap gap-2">
        {paths.map((path, index) => (
          <li key={path}>
            <a href={storageUrl(path)} target="_blank" rel="noopener noreferrer">
              <img
                src={storageUrl(path)}
                alt={`Evidencia ${index + 1}`}
                loading="lazy"
                className="size-16 rounded-md border border-border object-cover"
              />
            </a>
          </li>
        ))}
      </ul>
    </div>
  )
}
