/** Lets the person pick pictures, or take one with the rear camera. An empty list when they leave without any. */
export function chooseImages({ multiple = false, camera = false } = {}): Promise<File[]> {
  const input = document.createElement('input')
  input.type = 'file'
  input.accept = 'image/*'
  input.multiple = multiple
  if (camera) input.setAttribute('capture', 'environment')
  input.hidden = true

  return new Promise(resolve => {
    const finish = () => {
      input.remove()
      resolve([...(input.files ?? [])])
    }
    input.addEventListener('change', finish)
    input.addEventListener('cancel', finish)
    // Older iPhones forget an input that is not part of the page.
    document.body.append(input)
    input.click()
  })
}
