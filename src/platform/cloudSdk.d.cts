import type cloud from '@tencentcloud/chat'

export function loadCloud(): typeof cloud
