/** Lets the user of a browser choose files; there are none when they cancel. */
export function chooseFiles(
  settings: Partial<Pick<HTMLInputElement, 'accept' | 'capture' | 'multiple'>>,
): Promise<File[]> {
  const input = Object.assign(document.createElement('input'), { type: 'file', ...settings });
  return new Promise((resolve) => {
    input.onchange = () => resolve(Array.from(input.files ?? []));
    input.oncancel = () => resolve([]);
    input.click();
  });
}

/** Reads a file that the phone offers at an address of the app's own. */
export async function fetchFile(address: string, name: string): Promise<File> {
  const response = await fetch(address);
  if (!response.ok) throw new Error(`${name} cannot be read`);
  const content = await response.blob();
  return new File([content], name, { type: content.type });
}
