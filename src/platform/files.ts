import { ability } from './ability'

/** Why no chooser opened: the last touch was too long ago. */
export const NOT_TOUCHED = 'not touched'

/** Lets the user choose files in the phone's own way; fails when they cancel. */
export function chooseFiles(ask: (input: HTMLInputElement) => void): Promise<File[]> {
  return new Promise((resolve, reject) => {
    // Browsers would refuse without a word.
    if (navigator.userActivation?.isActive === false) return reject(new Error(NOT_TOUCHED))
    const input = document.createElement('input')
    input.type = 'file'
    input.hidden = true
    ask(input)
    input.addEventListener('cancel', () => {
      input.remove()
      reject(new Error('cancel'))
    })
    input.addEventListener('change', () => {
      const files = [...(input.files ?? [])]
      input.remove()
      if (files.length) resolve(files)
      else reject(new Error('cancel'))
    })
    // Some browsers open the chooser only for an element of the document.
    document.body.append(input)
    input.click()
  })
}

const { pickFile } = ability('files', {
  /** Any file of the phone; fails when the user cancels. */
  pickFile: async (): Promise<File> => (await chooseFiles(() => {}))[0],
})

export { pickFile }
