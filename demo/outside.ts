/*
 * Builds small HTML pages that stand in for systems beyond the app. Fixed addresses get the
 * agreement or the guide, and anyOutsidePage answers with a title chosen by path and a table of
 * the query it received. All of them share one frame, outsidePage.
 */
import { file, type Call, type Demo } from './kit'

/**
 * Replaces in a single pass, so the ampersands it writes are not escaped again.
 */
export const escape = (text: string) => text.replace(/[&<>"]/g, letter => `&#${letter.charCodeAt(0)};`)

/**
 * The title is escaped here but the body goes in as it is, so callers must escape each value they
 * put into it.
 */
export const outsidePage = (title: string, body: string) => `<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${escape(title)}</title>
<style>
body { margin: 0; padding: 16px; font: 15px/1.7 system-ui, sans-serif; color: #333; background: #f5f6f8 }
h1 { font-size: 18px } h2 { font-size: 15px; margin: 16px 0 4px }
main { background: #fff; border-radius: 8px; padding: 12px 16px } td { padding: 4px 12px 4px 0; word-break: break-all } td:first-child { white-space: nowrap }
</style>
<main><h1>${escape(title)}</h1>${body}</main>
</html>`

const agreement = outsidePage(
  '用户协议及隐私政策',
  `<h2>一、适用范围</h2><p>本协议适用于集团员工使用移动办公系统。账号仅限本人使用。</p>
<h2>二、我们使用的信息</h2><p>登录时使用员工号、办公手机号与设备信息；打卡时使用位置；上传时使用您选择的照片。</p>
<h2>三、信息的保护</h2><p>上述信息仅保存在公司服务器及您的手机上，不向第三方提供。</p>
<h2>四、联系我们</h2><p>如有疑问，请联系信息部。</p>`,
)

/** Pages of systems outside the app; any other address shows what it was asked, so that one sees what the app sent. */
export default function outside(demo: Demo) {
  demo.page('/qozweb/privacypolicy/client-agreement.html', () => agreement)
  demo.route(`GET ${demo.settings.baseUrl}privacypolicy/app.html`, () => file(agreement, 'text/html; charset=utf-8'))
  demo.page('/notice/guide.html', () => outsidePage('使用说明', '<p>选择公司，输入员工号和密码即可登录。</p>'))
}

const systems: [string, string][] = [
  ['/webroot/decision/', '报表'],
  ['/mbos/', '低代码平台'],
  ['/kh/', '考核'],
  ['/app-download/', '下载安装'],
]

export function anyOutsidePage(call: Call) {
  // For /outside/kh/x?a=1 this leaves /kh/x?a=1, which begins with /kh/ and is titled 考核.
  const path = call.url.slice('/outside'.length)
  const title = systems.find(([start]) => path.startsWith(start))?.[1] ?? '外部系统'
  const rows = Object.entries(call.query).map(
    ([name, value]) => `<tr><td>${escape(name)}</td><td>${escape(String(value))}</td></tr>`,
  )
  // The query is cut off because the table already shows it.
  return outsidePage(title, `<p>${escape(path.split('?')[0])}</p><table>${rows.join('')}</table>`)
}
