/** The platform sends local times of China without a time zone, and the app reads them as local times. */
process.env.TZ = 'Asia/Shanghai'
