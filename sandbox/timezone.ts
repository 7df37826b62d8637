/** The platform writes its times as they are in China, wherever this machine stands: phones read them so. */
process.env.TZ = 'Asia/Shanghai'
