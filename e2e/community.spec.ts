import { expect, LIN, SONG, test, type App, type Sandbox } from './fixtures'
import { dialog, expectPath, fastForwardUntil, requestAs, takeRequests, tap, toast, videoIn } from './steps'

interface Row {
  id: number
  content: string
  replay: { content: string }[]
}

const community = (page: string, query = '') => `/blockChain/pages/blockChainCyjl/${page}/${page}${query}`
const board = community('cyjlMessage')
const post = community('cyjlSpecialDetail', '?id=501&switchs=2')

const said = (app: App, text: string) => app.screen().locator('.text', { hasText: text })
const write = (app: App, text: string) => app.screen().locator('.field input').fill(text)
const send = (app: App) => app.screen().locator('.send').tap()
const countOf = async (sandbox: Sandbox, text: string) => {
  const { commentVoList } = await requestAs<{ commentVoList: Row[] }>(
    sandbox,
    SONG,
    'collection/list?type=1&page=1&size=99',
  )
  return commentVoList
    .flatMap(({ content, replay }) => [content, ...replay.map((reply) => reply.content)])
    .filter((content) => content === text).length
}

test(
  'what somebody writes on the board is there once, whatever becomes of the answer',
  { tag: '@phone' },
  async ({ app, sandbox }) => {
    /** The server has it, but its answer is lost. */
    const loseAnswer = async (endpoint: string) => {
      await sandbox.control('disturb', { endpoint, lose: true, times: 9 })
      await send(app)
      await expect(app.screen().locator('.field')).toHaveCount(0)
      await sandbox.control('calm')
    }

    await app.open(board)
    await tap(app, '写留言')
    await expectPath(app, '/pages/auth/login/login')
    await app.signIn()
    await app.open(board)

    await tap(app, '写留言')
    await send(app)
    await expect(toast(app)).toContainText('请输入内容')
    await write(app, '雪后看画')
    await sandbox.control('disturb', { endpoint: 'collection/guestbook', errno: 700, errmsg: '含有不当内容' })
    await send(app)
    await expect(toast(app)).toContainText('含有不当内容')
    await expect(app.screen().locator('.field input')).toHaveValue('雪后看画')
    expect(await countOf(sandbox, '雪后看画')).toBe(0)

    // it is still there when its writer comes back
    await app.open(board)
    await tap(app, '写留言')
    await expect(app.screen().locator('.field input')).toHaveValue('雪后看画')
    app.allowErrors(/^Failed to load resource/)
    await loseAnswer('collection/guestbook')
    await expect(said(app, '雪后看画')).toBeInViewport()
    expect(await countOf(sandbox, '雪后看画')).toBe(1)

    // a reply stands open under its message, and whoever was answered hears of it
    const [, message] = (
      await requestAs<{ commentVoList: Row[] }>(sandbox, SONG, 'collection/list?type=1&page=1')
    ).commentVoList
    const card = app.screen().locator(`#said${message.id}`)
    await expect(card.locator('.reply')).toHaveCount(3)
    await card.locator('.answer').first().tap()
    await write(app, '底足很干净')
    await loseAnswer('collection/comment')
    await expect(card.locator('.reply')).toHaveCount(message.replay.length + 1)
    await expect(card).toContainText('底足很干净')
    expect(await countOf(sandbox, '底足很干净')).toBe(1)
  },
)

test('sends the same reply to two users, though the app closed during the first request', async ({
  app,
  sandbox,
}) => {
  await app.signIn()
  await app.open(board)
  const [, message] = (
    await requestAs<{ commentVoList: Row[] }>(sandbox, SONG, 'collection/list?type=1&page=1')
  ).commentVoList
  const card = app.screen().locator(`#said${message.id}`)
  await card.locator('.answer').first().tap()
  await write(app, '说得好')
  // the server receives the reply, but the app never learns that
  await app.page.route('**/collection/comment', (route) => void route.fetch(), { times: 1 })
  await send(app)
  await expect.poll(() => countOf(sandbox, '说得好')).toBe(1)

  await app.open(board)
  await card.locator('.reply').first().tap()
  await write(app, '说得好')
  await send(app)
  await expect(app.screen().locator('.field')).toHaveCount(0)
  expect(await countOf(sandbox, '说得好')).toBe(2)
})

test('what the platform screens first is told of, and not sent twice unasked', async ({ app, sandbox }) => {
  app.allowErrors(/^Failed to load resource/)
  await sandbox.control('screen', { on: true })
  await app.signIn()
  await app.page.clock.install()
  await app.open(board)
  await tap(app, '写留言')
  await write(app, '雪后看画')
  await send(app)
  await expect(toast(app)).toContainText('已提交，筛选后可见')
  await expect(said(app, '雪后看画')).toHaveCount(0)

  await tap(app, '写留言')
  await write(app, '底足很干净')
  await sandbox.control('disturb', { endpoint: 'collection/guestbook', lose: true, times: 9 })
  await send(app)
  await fastForwardUntil(app, () => toast(app).getByText('内容可能已提交').isVisible())
  await sandbox.control('calm')
  await send(app)
  await dialog(app).getByText('稍后查看').tap()
  await expect(app.screen().locator('.field input')).toHaveValue('底足很干净')

  // once it can be seen, nobody asks
  await sandbox.control('screen', { on: false })
  await send(app)
  await expect(said(app, '底足很干净')).toBeVisible()
  expect(await countOf(sandbox, '底足很干净')).toBe(1)
})

const EVIL =
  '<img src=x onerror="window.hit=1"><script>window.hit=2</script><a href="javascript:window.hit=3">here</a>' +
  '<svg onload="window.hit=4"></svg><iframe src="javascript:top.hit=5"></iframe>'

test('a text of somebody else is read, answered and never run', async ({ app, sandbox }) => {
  const picUrls = ['javascript:window.hit=6', `${sandbox.base}/art/ink-0.jpg`]
  await requestAs(sandbox, SONG, 'collection/guestbook', { title: EVIL, content: EVIL, type: 2, picUrls })
  const { commentVoList } = await requestAs<{ commentVoList: Row[] }>(
    sandbox,
    SONG,
    'collection/list?type=2&page=1',
  )
  const parentId = commentVoList[0].id
  await requestAs(sandbox, SONG, 'collection/comment', { parentId, toUserId: 2, content: EVIL, type: 2 })
  app.allowErrors(/^Failed to load resource/)
  await app.signIn()
  await app.open(community('cyjlSpecial'))
  await app.screen().locator('.post').first().tap()
  await expect(app.screen().locator('.comment')).toContainText('<script>')
  await tap(app, 'here')
  await app.page.waitForTimeout(500)
  expect(await app.page.evaluate(() => (window as { hit?: number }).hit)).toBeUndefined()

  await app.screen().locator('.comment .answer').tap()
  await write(app, '请勿发布代码')
  const KEYBOARD = 300
  await app.showKeyboard(KEYBOARD)
  const foot = () =>
    app
      .screen()
      .locator('.field')
      .evaluate((field) => innerHeight - field.getBoundingClientRect().bottom)
  await expect.poll(foot).toBeGreaterThan(KEYBOARD)
  await send(app)
  await expect(app.screen().locator('.reply')).toContainText('请勿发布代码')
  const [sent] = await takeRequests(sandbox, 'collection/comment').then((calls) => calls.slice(-1))
  expect(sent).toMatchObject({ toUserId: 2, type: 2, commentId: sent.parentId })
  const [notice] = await requestAs<{ link: string }[]>(sandbox, SONG, 'message/list?type=0&page=1&pageSize=1')
  await app.open(notice.link)
  await expect(app.screen().locator('.reply.newest')).toBeInViewport()
})

test('a post goes out with its pictures, and a long thread comes piece by piece', async ({
  app,
  sandbox,
}) => {
  await app.signIn(LIN)
  await app.open(community('cyjlSpecial'))
  await tap(app, '发帖')
  const title = app.screen().locator('textarea').first()
  const pick = async (file: string) => {
    const chooser = await app.openFileChooser(() => app.screen().locator('.add').tap())
    await chooser.setFiles(file)
  }
  await title.fill('一件霁蓝釉的来历')
  await pick('docs/piece.jpg')
  await app.page.goBack()
  await tap(app, '发帖')
  await expect(title).toHaveValue('一件霁蓝釉的来历')
  await tap(app, '提交')
  await expectPath(app, community('cyjlSpecial'))
  await expect(app.screen().locator('.post').first()).toContainText('一件霁蓝釉的来历')
  await expect(app.screen().locator('.post').first().locator('.picture')).toBeVisible()

  // the same words with another picture are another post, and are there only when the server says so
  await tap(app, '发帖')
  await title.fill('一件霁蓝釉的来历')
  await pick('docs/order.jpg')
  await sandbox.control('disturb', { endpoint: 'collection/guestbook', errno: 700, errmsg: '图片未通过审核' })
  await tap(app, '提交')
  await expect(toast(app)).toContainText('图片未通过审核')
  await expect(title).toHaveValue('一件霁蓝釉的来历')
  await tap(app, '提交')
  await expectPath(app, community('cyjlSpecial'))
  await expect(app.screen().locator('.post', { hasText: '一件霁蓝釉的来历' })).toHaveCount(2)

  await sandbox.control('discuss', { type: 2, parentId: 501, count: 500 })
  await app.open(post)
  const comments = app.screen().locator('.comment')
  await expect(comments.first()).toContainText('500.')
  expect(await comments.count()).toBeLessThan(100)
  await expect(async () => {
    await app.page.mouse.wheel(0, 20_000)
    expect(await comments.count()).toBe(503)
  }).toPass()
})

test('a lecture that is gone is told to be missing', async ({ app }) => {
  const data = { collectionLecture: null, picUrls: [], replay: [] }
  await app.page.route('**/lectureDetail?**', (route) => route.fulfill({ json: { errno: 0, data } }))
  await app.open(community('cyjlLectureDetail', '?id=603'))
  await expect(app.screen()).toContainText('未找到相关信息')
})

test('one film or sound plays at a time, and none when its page is left', async ({ app }) => {
  await app.open(community('cyjlLectureDetail', '?id=603'))
  const film = videoIn(app)
  const sound = app.screen().locator('.sound')
  const play = async () => {
    await sound.locator('.button').tap()
    await expect(sound.locator('.playing')).toBeVisible()
    await expect(sound).toContainText('/ 00:12')
  }

  await film.play()
  await play()
  await expect.poll(film.isPlaying).toBe(false)
  await film.play()
  await expect(sound.locator('.playing')).toHaveCount(0)
  await play()
  await app.screen().locator('.contact').tap()
  await expectPath(app, '/myService/pages/myService/myService')
  await app.page.goBack()
  await expect(sound.locator('.button')).toBeVisible()
  await expect(sound.locator('.playing')).toHaveCount(0)
})
