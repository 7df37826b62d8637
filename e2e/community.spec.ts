import { expect, LIN, SONG, test, type App, type Sandbox } from './fixtures'
import {
  dialog,
  expectPath,
  fastForwardUntil,
  requestAs,
  takeRequests,
  tap,
  tapTwice,
  toast,
  findVideoPlayer,
} from './steps'

const toCommunityPath = (name: string, query = '') =>
  `/blockChain/pages/blockChainCyjl/${name}/${name}${query}`
const messageBoardPage = toCommunityPath('cyjlMessage')
const postPage = toCommunityPath('cyjlSpecialDetail', '?id=501&switchs=2')

const messageWith = (app: App, text: string) => app.screen().locator('.text', { hasText: text })
const fillMessage = (app: App, text: string) => app.screen().locator('.field input').fill(text)
const sendMessage = (app: App) => app.screen().locator('.send').tap()
/** Fetches the messages (`type=1`) or posts (`type=2`) that match the query, newest first. */
async function fetchMessagesOrPosts(sandbox: Sandbox, query: string) {
  return (await requestAs(sandbox, SONG, `collection/list?${query}`)).commentVoList
}
/** Counts the messages and replies on the board that have exactly this text. */
const countMessages = async (sandbox: Sandbox, text: string) => {
  const messages = await fetchMessagesOrPosts(sandbox, 'type=1&page=1&size=99')
  return messages
    .flatMap(({ content, replay }) => [content, ...replay.map((reply) => reply.content)])
    .filter((content) => content === text).length
}

test(
  'posts messages and comments only once when the server reply is lost',
  { tag: '@phone' },
  async ({ app, sandbox }) => {
    const sendAndLoseReply = async (endpoint: string) => {
      await sandbox.control('injectFault', { endpoint, dropReply: true, times: 9 })
      await sendMessage(app)
      await expect(app.screen().locator('.field')).toHaveCount(0)
      await sandbox.control('clearFaults')
    }

    await app.open(messageBoardPage)
    await tap(app, '写留言')
    await expectPath(app, '/pages/auth/login/login')
    await app.signIn()
    await app.open(messageBoardPage)

    await tap(app, '写留言')
    await sendMessage(app)
    await expect(toast(app)).toContainText('请输入内容')
    await fillMessage(app, '雪后看画')
    await sandbox.control('injectFault', {
      endpoint: 'collection/guestbook',
      errno: 700,
      errmsg: '含有不当内容',
    })
    await sendMessage(app)
    await expect(toast(app)).toContainText('含有不当内容')
    await expect(app.screen().locator('.field input')).toHaveValue('雪后看画')
    expect(await countMessages(sandbox, '雪后看画')).toBe(0)

    // the app must have kept the text of the rejected message as a draft
    await app.open(messageBoardPage)
    await tap(app, '写留言')
    await expect(app.screen().locator('.field input')).toHaveValue('雪后看画')
    app.allowErrors(/^Failed to load resource/)
    await sendAndLoseReply('collection/guestbook')
    await expect(messageWith(app, '雪后看画')).toBeInViewport()
    expect(await countMessages(sandbox, '雪后看画')).toBe(1)

    // at first, the app shows only three replies to a message. After the user has posted a reply, it shows all of them
    const [, message] = await fetchMessagesOrPosts(sandbox, 'type=1&page=1')
    const messageCard = app.screen().locator(`#said${message.id}`)
    await expect(messageCard.locator('.reply')).toHaveCount(3)
    await messageCard.locator('.answer').first().tap()
    await fillMessage(app, '底足很干净')
    await sendAndLoseReply('collection/comment')
    await expect(messageCard.locator('.reply')).toHaveCount(message.replay.length + 1)
    await expect(messageCard).toContainText('底足很干净')
    expect(await countMessages(sandbox, '底足很干净')).toBe(1)
  },
)

test('does not start a reply when the user taps the link to all replies twice', async ({ app }) => {
  await app.open(messageBoardPage)
  await tapTwice(app, app.screen().getByText('查看全部回复').first(), app.screen().getByText('收起'))
  await app.page.waitForTimeout(500)
  await expect(app.screen()).toContainText('写留言')
})

test('does not start a reply when the user taps twice to close the message field', async ({ app }) => {
  await app.signIn()
  await app.open(messageBoardPage)
  const reply = app.screen().locator('.reply').first()
  await reply.evaluate((element) => element.scrollIntoView({ block: 'center' }))
  await tap(app, '写留言')
  await tapTwice(app, app.screen().locator('.mask'), app.screen().getByText('写留言'))
  await app.page.waitForTimeout(500)
  await expect(app.screen()).toContainText('写留言')
})

test('posts two comments with the same text if they answer different users', async ({ app, sandbox }) => {
  await app.signIn()
  await app.open(messageBoardPage)
  const [, message] = await fetchMessagesOrPosts(sandbox, 'type=1&page=1')
  const messageCard = app.screen().locator(`#said${message.id}`)
  await messageCard.locator('.answer').first().tap()
  await fillMessage(app, '说得好')
  // the server saves the comment, but the app does not receive a response
  await app.page.route('**/collection/comment', (route) => void route.fetch(), { times: 1 })
  await sendMessage(app)
  await expect.poll(() => countMessages(sandbox, '说得好')).toBe(1)

  await app.open(messageBoardPage)
  await messageCard.locator('.reply').first().tap()
  await fillMessage(app, '说得好')
  await sendMessage(app)
  await expect(app.screen().locator('.field')).toHaveCount(0)
  expect(await countMessages(sandbox, '说得好')).toBe(2)
})

test('asks the user before resending a message that may be waiting for moderation', async ({
  app,
  sandbox,
}) => {
  app.allowErrors(/^Failed to load resource/)
  await sandbox.control('setModeration', { on: true })
  await app.signIn()
  await app.page.clock.install()
  await app.open(messageBoardPage)
  await tap(app, '写留言')
  await fillMessage(app, '雪后看画')
  await sendMessage(app)
  await expect(toast(app)).toContainText('已提交，筛选后可见')
  await expect(messageWith(app, '雪后看画')).toHaveCount(0)

  await tap(app, '写留言')
  await fillMessage(app, '底足很干净')
  await sandbox.control('injectFault', { endpoint: 'collection/guestbook', dropReply: true, times: 9 })
  await sendMessage(app)
  await fastForwardUntil(app, () => toast(app).getByText('可能已提交').isVisible())
  await sandbox.control('clearFaults')
  await sendMessage(app)
  await dialog(app).getByText('稍后查看').tap()
  await expect(app.screen().locator('.field input')).toHaveValue('底足很干净')

  // without moderation, the message whose reply was lost is now on the board. If the user sends the message again, the
  // app must find it there, instead of asking for a confirmation or sending a duplicate
  await sandbox.control('setModeration', { on: false })
  await sendMessage(app)
  await expect(messageWith(app, '底足很干净')).toBeVisible()
  expect(await countMessages(sandbox, '底足很干净')).toBe(1)
})

/** HTML whose scripts set `window.injectedCode` if the app runs any of them. */
const MALICIOUS_HTML =
  '<img src=x onerror="window.injectedCode=1"><script>window.injectedCode=2</script><a href="javascript:window.injectedCode=3">here</a>' +
  '<svg onload="window.injectedCode=4"></svg><iframe src="javascript:top.injectedCode=5"></iframe>'

test('never runs scripts in the posts of other users', async ({ app, sandbox }) => {
  const picUrls = ['javascript:window.injectedCode=6', `${sandbox.baseUrl}/art/ink-0.jpg`]
  await requestAs(sandbox, SONG, 'collection/guestbook', {
    title: MALICIOUS_HTML,
    content: MALICIOUS_HTML,
    type: 2,
    picUrls,
  })
  const [{ id: parentId }] = await fetchMessagesOrPosts(sandbox, 'type=2&page=1')
  await requestAs(sandbox, SONG, 'collection/comment', {
    parentId,
    toUserId: 2,
    content: MALICIOUS_HTML,
    type: 2,
  })
  app.allowErrors(/^Failed to load resource/)
  await app.signIn()
  await app.open(toCommunityPath('cyjlSpecial'))
  await app.screen().locator('.post').first().tap()
  await expect(app.screen().locator('.comment')).toContainText('<script>')
  await tap(app, 'here')
  await app.page.waitForTimeout(500)
  expect(await app.page.evaluate(() => (window as { injectedCode?: number }).injectedCode)).toBeUndefined()

  await app.screen().locator('.comment .answer').tap()
  await fillMessage(app, '请勿发布代码')
  const keyboardHeight = 300
  await app.showKeyboard(keyboardHeight)
  const measureDistanceFromBottom = () =>
    app
      .screen()
      .locator('.field')
      .evaluate((field) => innerHeight - field.getBoundingClientRect().bottom)
  await expect.poll(measureDistanceFromBottom).toBeGreaterThan(keyboardHeight)
  await sendMessage(app)
  await expect(app.screen().locator('.reply')).toContainText('请勿发布代码')
  const sentReply = (await takeRequests(sandbox, 'collection/comment')).at(-1)!
  expect(sentReply).toMatchObject({ toUserId: 2, type: 2, commentId: sentReply.parentId })
  const [notice] = await requestAs(sandbox, SONG, 'message/list?type=0&page=1&pageSize=1')
  // don't load the app again: the height of this long title changes when the serif font arrives
  await app.goTo(notice.link!)
  await expect(app.screen().locator('.reply.newest')).toBeInViewport()
})

test('publishes posts with photos', { tag: '@phone' }, async ({ app, sandbox }) => {
  await app.signIn(LIN)
  await app.open(toCommunityPath('cyjlSpecial'))
  await tap(app, '发帖')
  const titleField = app.screen().locator('textarea').first()
  const addPhoto = async (file: string) => {
    const chooser = await app.openFileChooser(() => app.screen().locator('.add').tap())
    await chooser.setFiles(file)
  }
  await titleField.fill('一件霁蓝釉的来历')
  await addPhoto('docs/product.jpg')
  await app.page.goBack()
  await tap(app, '发帖')
  await expect(titleField).toHaveValue('一件霁蓝釉的来历')
  await tap(app, '提交')
  await expectPath(app, toCommunityPath('cyjlSpecial'))
  await expect(app.screen().locator('.post').first()).toContainText('一件霁蓝釉的来历')
  await expect(app.screen().locator('.post').first().locator('.picture')).toBeVisible()

  // publish a second post with the same text but another photo. If the server rejects it, the app must report this,
  // although it finds the first post in the list
  await tap(app, '发帖')
  await titleField.fill('一件霁蓝釉的来历')
  await addPhoto('docs/order.jpg')
  await sandbox.control('injectFault', {
    endpoint: 'collection/guestbook',
    errno: 700,
    errmsg: '图片未通过审核',
  })
  await tap(app, '提交')
  await expect(toast(app)).toContainText('图片未通过审核')
  await expect(titleField).toHaveValue('一件霁蓝釉的来历')
  await tap(app, '提交')
  await expectPath(app, toCommunityPath('cyjlSpecial'))
  await expect(app.screen().locator('.post', { hasText: '一件霁蓝釉的来历' })).toHaveCount(2)
})

test(
  'counts a new comment in the list of posts, and keeps its scroll position until the tab changes',
  { tag: '@phone' },
  async ({ app, sandbox }) => {
    for (let number = 1; number <= 25; number++)
      await requestAs(sandbox, SONG, 'collection/guestbook', { type: 2, title: `第${number}件藏品` })
    await app.signIn()
    await app.open(toCommunityPath('cyjlSpecial'))
    const posts = app.screen().locator('.post')
    await expect(async () => {
      await app.page.mouse.wheel(0, -500)
      await app.page.mouse.wheel(0, 20_000)
      expect(await posts.count()).toBeGreaterThan(30)
    }).toPass()
    const post = posts.filter({ hasText: '第5件藏品' })
    await expect(post.locator('.count')).toHaveText('0')
    await post.tap()
    await fillMessage(app, '挂在朝北的墙上')
    await sendMessage(app)
    await expect(app.screen().locator('.comment')).toContainText('挂在朝北的墙上')
    await app.page.goBack()
    await expect(post.locator('.count')).toHaveText('1')
    await expect(post).toBeInViewport()

    await tap(app, '平台研究')
    await expect(posts.filter({ hasText: '第25件藏品' })).toHaveCount(0)
    await tap(app, '藏友研究')
    await expect(posts.first()).toContainText('第25件藏品')
    // browsers may restore the old scroll position shortly after the posts have appeared
    await app.page.waitForTimeout(300)
    await expect(posts.first()).toBeInViewport()
  },
)

test('keeps text that the user types while a post is being published', async ({ app, sandbox }) => {
  await app.signIn(LIN)
  await app.open(toCommunityPath('cyjlPost'))
  const titleField = app.screen().locator('textarea').first()
  await titleField.fill('一件霁蓝釉的来历')
  await sandbox.control('injectFault', { endpoint: 'collection/guestbook', delay: 1500 })
  await tap(app, '提交')
  await titleField.fill('一件霁蓝釉的来历，续')
  await expect(toast(app)).toContainText('发帖成功')
  await app.page.waitForTimeout(1500)
  await expect(titleField).toHaveValue('一件霁蓝釉的来历，续')
})

test('loads more comments when the user scrolls down a long discussion', async ({ app, sandbox }) => {
  await app.signIn(LIN)
  await sandbox.control('addComments', { type: 2, parentId: 501, count: 500 })
  await app.open(postPage)
  const comments = app.screen().locator('.comment')
  await expect(comments.first()).toContainText('500.')
  expect(await comments.count()).toBeLessThan(100)
  await expect(async () => {
    await app.page.mouse.wheel(0, 20_000)
    expect(await comments.count()).toBe(503)
  }).toPass()
})

test('starts with a new comment after the user has deleted an unsent reply', async ({ app }) => {
  await app.signIn()
  await app.open(postPage)
  await app.screen().locator('.comment .answer').first().tap()
  await fillMessage(app, '底足很干净')
  await fillMessage(app, '')
  await app.screen().locator('.field input').blur()
  await app.open(postPage)
  await expect(app.screen().locator('.comment').first()).toBeVisible()
  await expect(app.screen().locator('.answered')).toHaveCount(0)
})

test('shows an error page for a deleted lecture', async ({ app }) => {
  const deletedLecture = { collectionLecture: null, picUrls: [], replay: [] }
  await app.page.route('**/lectureDetail?**', (route) =>
    route.fulfill({ json: { errno: 0, data: deletedLecture } }),
  )
  await app.open(toCommunityPath('cyjlLectureDetail', '?id=603'))
  await expect(app.screen()).toContainText('未找到相关信息')
})

test('plays one video or recording at a time, and stops it when the user leaves the page', async ({
  app,
}) => {
  await app.open(toCommunityPath('cyjlLectureDetail', '?id=603'))
  const video = findVideoPlayer(app)
  const recordingPlayer = app.screen().locator('.sound')
  const playRecording = async () => {
    await recordingPlayer.locator('.button').tap()
    await expect(recordingPlayer.locator('.playing')).toBeVisible()
    await expect(recordingPlayer).toContainText('/ 00:12')
  }

  await video.play()
  await playRecording()
  await expect.poll(video.isPlaying).toBe(false)
  await video.play()
  await expect(recordingPlayer.locator('.playing')).toHaveCount(0)
  await playRecording()
  await app.screen().locator('.contact').tap()
  await expectPath(app, '/myService/pages/myService/myService')
  await app.page.goBack()
  await expect(recordingPlayer.locator('.button')).toBeVisible()
  await expect(recordingPlayer.locator('.playing')).toHaveCount(0)
})
