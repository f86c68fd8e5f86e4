/** A name from outside as the end of an address: its slashes and colons stay, but it cannot begin a query. */
export function pathText(name: string): string {
  return encodeURI(name).replace(/[?#]/g, encodeURIComponent);
}
