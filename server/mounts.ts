// The servers behind the app: each has a path on our own server and, in an installation, the address it is forwarded to.
// Without any address set, the demo servers answer.

export const mounts = {
  erp: { path: '/erp/', setting: 'ERP_URL' },
  ehs1: { path: '/ehs1/', setting: 'EHS_URL' },
  ehs2: { path: '/ehs2-ux/', setting: 'EHS2_URL' },
  train: { path: '/train/', setting: 'TRAIN_URL' },
  aux: { path: '/aux/', setting: 'AUX_URL' },
  ip: { path: '/ip/', setting: 'IP_URL' },
  map: { path: '/map/', setting: 'MAP_URL' },
  dist: { path: '/dist/', setting: 'DIST_URL' },
  cloud: { path: '/cloud/', setting: 'CLOUD_URL' },
  crm: { path: '/crm/', setting: 'CRM_URL' },
  crmLogin: { path: '/crmlogin/', setting: 'CRM_LOGIN_URL' },
  measure: { path: '/measure/', setting: 'MEASURE_URL' },
} as const

export type ServerName = keyof typeof mounts

export const serverOf = (path: string) =>
  (Object.keys(mounts) as ServerName[]).find(name => path.startsWith(mounts[name].path))
