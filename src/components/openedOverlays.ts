import { ref } from 'vue'

/** Number of sheets and dialogs that have opened since the app started. */
export const openedOverlayCount = ref(0)
