import { ref } from 'vue'
import { addOnce } from '@/app/sendOnce'
import { openDraft } from '@/components/draft'
import { useUploads } from '@/components/uploads'
import { apiTable } from '@/utils/apiTable'
import { request } from '@/utils/request'
import { session } from '@/utils/session'
import { CommunityType } from './records'
import { fetchNewestItems } from './useCommunityList'

const postType = CommunityType.research

/**
 * Number of posts, comments and replies that the user has published since the app started. Open lists of posts reload
 * when it changes.
 */
export const publishedTextCount = ref(0)

export const openPostDraft = () =>
  openDraft('postDraft', { form: { inputTitle: '', inputDesc: '' }, urls: { pictures: [] } }, () => ({
    pictures: useUploads({ max: Infinity, maxPerPick: 1 }),
  }))

const sendPost = addOnce({
  kind: 'post',
  send: (post: { title: string; content: string; picUrls: string[] }) =>
    request(apiTable.guestbook, { ...post, type: postType }, 'POST'),
  fetchRows: () => fetchNewestItems(postType),
  requestKey: ({ title, content }) => [session.user.userId, title, content],
  rowKey: ({ userId, title, content }) => [userId, title, content],
  isUnique: true,
  isHiddenUntilReview: true,
})

export async function publishPost(title: string, content: string, picUrls: string[]) {
  const reply = await sendPost({ title, content, picUrls })
  if (reply.errno === 0) publishedTextCount.value++
  return reply
}
