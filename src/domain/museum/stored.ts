import { settings } from '@/settings'

/** A picture that the museum's pages take from the object storage. */
export const stored = (name: string) => `${settings.media}/museum/${name}`
