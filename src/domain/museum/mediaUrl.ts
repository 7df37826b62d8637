import { settings } from '@/settings'

export const getMuseumMediaUrl = (name: string) => `${settings.mediaUrl}/museum/${name}`
