// The object storage generates thumbnails and video frames on request.
export const getThumbnailUrl = (url: string) => `${url}?x-oss-process=style/m-size`
export const getFirstFrameUrl = (url: string) => `${url}?x-oss-process=video/snapshot,t_0,f_jpg`
