/** Times in replies are Chinese times without a time zone, so the sandbox must format them as if it ran in China. */
process.env.TZ = 'Asia/Shanghai'
