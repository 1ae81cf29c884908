import { chatNumber } from '@/lib/phones'

/** Numbers abroad need their plus sign to be dialled. */
export const dialLink = (phone: string) => `tel:${phone.replace(/[\s()-]/g, '')}`

export const chatLink = (phone: string) => `https://wa.me/${chatNumber(phone)}`
