/** What the object storage makes of a file: a picture in list size, the first frame of a film. */
export const thumbnailUrl = (url: string) => `${url}?x-oss-process=style/m-size`
export const firstFrameUrl = (url: string) => `${url}?x-oss-process=video/snapshot,t_0,f_jpg`
