/** An engineer as the directory has them. */
export interface AfterSalesEngineer {
  userCode: string
  userName: string
  iphone: string
}

/** What the engineers' page hands to `selectUserCallBack` of the page below. */
export interface EngineerPick {
  code: string
  name: string
  tel: string
}
