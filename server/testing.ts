// For tests: a login at our server, in front of one that accepts it.

/** What the server behind ours answers to a login. */
export const accepted = JSON.stringify({ returnCode: '0', object: { employeeNo: '100002', officeTel: '13800000002' } })
export const isLogin = (url = '') => url.endsWith('/applogin/login')

/** The headers that later calls of the same phone bring. */
export async function logIn(url: string, company = '100') {
  const reply = await fetch(url + '/erp/qozweb/applogin/login', {
    method: 'POST',
    headers: { 'idempotency-key': crypto.randomUUID(), 'content-type': 'application/x-www-form-urlencoded' },
    body: `companyCode=${company}`,
  })
  await reply.text()
  const cookies = reply.headers.getSetCookie().map(cookie => cookie.split(';')[0])
  return { cookie: cookies.join('; '), 'logged-in-as': reply.headers.get('logged-in-as')! }
}
