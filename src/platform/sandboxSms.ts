import { settings } from '@/settings'
import { isBrowser } from './host'

/** Shows the latest SMS code in a banner, because the local sandbox doesn't send text messages. */
export async function showSandboxSmsCode(mobile: string) {
  if (!isBrowser || settings.isSecure) return
  const reply = await fetch(`/sandbox/lastSms?mobile=${encodeURIComponent(mobile)}`, { method: 'POST' })
  const { code } = (await reply.json()) as { code?: string }
  if (!code) return
  const banner = document.createElement('div')
  banner.textContent = `验证码 ${code}（本机演示）`
  banner.style.cssText =
    'position:fixed;z-index:1000;top:12px;left:50%;transform:translateX(-50%);padding:8px 16px;border-radius:20px;' +
    'background:#2b2622;color:#fff;font-size:14px;white-space:nowrap'
  banner.onclick = () => banner.remove()
  document.body.append(banner)
  setTimeout(() => banner.remove(), 20_000)
}
