import type { ComponentType, ReactNode } from 'react'

/** The layout of screens that stand on the bare page: `Login.layout = bare`. */
export const bare: ComponentType<{ children: ReactNode }>[] = []
