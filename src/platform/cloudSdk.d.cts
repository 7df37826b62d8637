import type cloud from '@tencentcloud/chat'

export function loadCloudSdk(): typeof cloud
