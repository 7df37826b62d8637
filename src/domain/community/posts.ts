import { ref } from 'vue'
import { addOnce } from '@/app/sendOnce'
import { openDraft } from '@/components/draft'
import { useUploads } from '@/components/uploads'
import { apiTable } from '@/utils/apiTable'
import { request } from '@/utils/request'
import { session } from '@/utils/session'
import { CommunityType } from './records'
import { confirmResend } from './screening'
import { newestItems } from './useItems'

const type = CommunityType.research

/** How many posts the user has sent since the app was started: lists on screen take them in. */
export const posted = ref(0)

/** A post as far as it is written. */
export const openPost = () =>
  openDraft('postDraft', { form: { inputTitle: '', inputDesc: '' }, urls: { pictures: [] } }, () => ({
    pictures: useUploads({ max: Infinity, atOnce: 1 }),
  }))

const send = addOnce({
  kind: 'post',
  send: (post: { title: string; content: string; picUrls: string[] }) =>
    request(apiTable.guestbook, { ...post, type }, 'POST'),
  fetchRows: () => newestItems(type),
  requestKey: ({ title, content }) => [session.user.userId, title, content],
  rowKey: ({ userId, title, content }) => [userId, title, content],
  isUnique: true,
  confirmResend,
})

export async function publishPost(title: string, content: string, picUrls: string[]) {
  const reply = await send({ title, content, picUrls })
  if (reply.errno === 0) posted.value++
  return reply
}
