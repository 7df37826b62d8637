import { ref, shallowRef } from 'vue'
import { addOnce } from '@/app/sendOnce'
import { openDraft } from '@/components/draft'
import { useUploads } from '@/components/uploads'
import { apiTable } from '@/utils/apiTable'
import { request } from '@/utils/request'
import { session } from '@/utils/session'
import { CommunityType, type PostDetail } from './records'
import { fetchNewestItems } from './useCommunityList'

const postType = CommunityType.research

/** Number of posts that the user has published since the app started. Open lists reload when it changes. */
export const publishedPostCount = ref(0)

/**
 * The post that was last loaded on a details page. Lists of posts on other open pages watch this value, so that they show
 * the latest number of comments.
 */
export const latestPost = shallowRef<PostDetail>()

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
  if (reply.errno === 0) publishedPostCount.value++
  return reply
}
