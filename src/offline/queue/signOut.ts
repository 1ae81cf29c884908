/** Of the staff's site or of any portal. */
export const isSignOut = ({ method, url }: { method: string; url: URL }): boolean =>
  method === 'post' && url.pathname.endsWith('/logout')
