/** Accepts only mobile numbers of mainland China, but none that start with 16. */
export const isValidPhone = (text: string) => /^1[345789]\d{9}$/.test(text)

export const isValidEmail = (text: string) =>
  /^[A-Za-z0-9][A-Za-z0-9_-]+@[A-Za-z0-9]+\.[A-Za-z]{2,4}$/.test(text)

export const isImageUrl = (text: string) => /\.(jpeg|jpg|gif|png|svg|webp|jfif|bmp|dpg)/i.test(text)

export const isVideoUrl = (text: string) => /\.(mp4|mpg|mpeg|dat|asf|avi|rm|rmvb|mov|wmv|flv|mkv)/i.test(text)
