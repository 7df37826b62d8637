/** The API contains times of China without a time zone, so the sandbox must create them in this time zone. */
process.env.TZ = 'Asia/Shanghai'
