import { type ReactNode, useEffect, useState } from 'react'
import { useUser } from '@/lib/useUser'
import { whenIdle } from '@/lib/whenIdle'
import { OfflineDatabaseContext } from '@/offline/hooks/offlineDatabaseContext'
import type { DatabaseManager } from '@/offline/store/databaseManager'

/** Opens the local database for whoever is signed in, and keeps it in step with the server. */
export function OfflineDatabaseProvider({ children }: { children: ReactNode }) {
  const user = useUser()
  const userId = user?.id
  const empresaId = user?.id_empresa_pertenece
  const [manager, setManager] = useState<DatabaseManager | null>(null)

  useEffect(() => {
    if (!userId) return
    let ended = false
    let opened: DatabaseManager | undefined
    let stopFollowing: (() => void) | undefined
    const open = async () => {
      // SQLite and all around it load once the screen stands.
      await whenIdle()
      const { openFor } = await import('@/offline/store/openFor')
      const database = await openFor({ userId, empresaId })
      if (ended) return
      opened = database
      database.startAutoSync()
      stopFollowing = database.onChange(() => setManager(database.isInitialized ? database : null))
      setManager(database)
    }
    open().catch(error => console.error('La base de datos local no se pudo abrir', error))
    return () => {
      ended = true
      stopFollowing?.()
      opened?.stopAutoSync()
      // What still runs would go out under the name of whoever signs in next.
      void opened?.syncEngine?.settle()
      setManager(null)
    }
  }, [userId, empresaId])

  return <OfflineDatabaseContext value={manager}>{children}</OfflineDatabaseContext>
}
