import { createContext } from 'react'
import type { DatabaseManager } from '@/offline/store/databaseManager'

/** The open local database, or nothing while there is none. */
export const OfflineDatabaseContext = createContext<DatabaseManager | null>(null)
