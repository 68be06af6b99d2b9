import { appConfig } from '@/common/config'
import { photosOf } from '@/components/photoStrip/photoStrip.vue'

/** The photos of a permit's field. A path among them stands on the safety server in use; a JPEG in Base64 begins with "/9j/". */
export const permitPhotos = (value: unknown) =>
  photosOf(value).map(photo => (/^\/(?!9j\/)/.test(photo) ? appConfig.ehsBaseUrl + photo.slice(1) : photo))
