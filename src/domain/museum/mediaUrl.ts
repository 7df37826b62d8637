import { settings } from '@/settings'

/** URL of a museum picture in the object storage. */
export const museumMediaUrl = (name: string) => `${settings.mediaUrl}/museum/${name}`
