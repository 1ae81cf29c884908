import { useEffect } from 'react'
import { Store, useStore } from '@/lib/store'

type Place = 'top-center' | 'top-right'

const place = new Store<Place>('top-center')

export const useToastPlace = (): Place => useStore(place)

/** For pages whose messages stand at the top right while they are open. */
export function useToastsAtTop(): void {
  useEffect(() => {
    place.set('top-right')
    return () => place.set('top-center')
  }, [])
}
