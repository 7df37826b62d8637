import { ref } from 'vue'
import { sendOnce } from '@/app/sendOnce'
import { openDraft } from '@/components/draft'
import { useUploads } from '@/components/uploads'
import { apiTable } from '@/utils/apiTable'
import { granted, request } from '@/utils/request'
import { session } from '@/utils/session'
import { CommunityType } from './records'

const type = CommunityType.research

/** How many posts the user has sent since the app was started: lists on screen take them in. */
export const posted = ref(0)

/** A post as far as it is written. */
export const openPost = () =>
  openDraft('postDraft', { form: { inputTitle: '', inputDesc: '' }, urls: { pictures: [] } }, () => ({
    pictures: useUploads({ max: Infinity, atOnce: 1 }),
  }))

export async function publishPost(title: string, content: string, picUrls: string[]) {
  const reply = await sendOnce({
    key: ['post', title, content, picUrls],
    send: () => request(apiTable.guestbook, { title, content, type, picUrls }, 'POST'),
    async look() {
      const { userId } = session.user
      const { commentVoList } = await granted(request(apiTable.collectionList, { type, page: 1, size: 10 }))
      return commentVoList
        .filter((one) => one.userId === userId && one.title === title && one.content === content)
        .map(({ id }) => id)
    },
  })
  if (reply.errno === 0) posted.value++
  return reply
}
