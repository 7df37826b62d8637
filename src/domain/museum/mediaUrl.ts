import { settings } from '@/settings'

/** URL of a museum picture in the object storage. */
export const getMuseumMediaUrl = (name: string) => `${settings.mediaUrl}/museum/${name}`
