const token = '?token=sandbox';

/**
 * Uploaded and stored files by folder and name. "employee/aye.svg" is served at /files/employee/aye.svg; the chat
 * server's, which are open to everybody, lie in the folder "chat" and are served under /chat-files/.
 */
export class FileStore {
  /** How files are reached: 0 by plain address, 1 with the access token, 2 by signed addresses. */
  photostatus: 0 | 1 | 2 = 0;

  private readonly files = new Map<string, Blob | (() => Blob)>();
  private readonly open: string[] = [];
  private readonly origin: string;

  constructor(origin: string) {
    this.origin = origin;
  }

  /** Stores a file, or the way to make it: most tests never ask for it. */
  set(path: string, file: Blob | (() => Blob)): void {
    this.files.set(path, file);
  }

  /** Lets the files whose paths begin so be had by their plain addresses, however others are reached. */
  openToAll(beginning: string): void {
    this.open.push(beginning);
  }

  get(path: string): Blob | undefined {
    const file = this.files.get(path);
    return typeof file === 'function' ? file() : file;
  }

  get size(): number {
    return this.files.size;
  }

  has(path: string): boolean {
    return this.files.has(path);
  }

  delete(path: string): boolean {
    return this.files.delete(path);
  }

  /** What a client puts after a plain address. */
  get accessToken(): string {
    return this.photostatus === 1 ? token : '';
  }

  /** The address at which a file can be had. */
  address(path: string): string {
    return `${this.origin}/files/${path.split('/').map(encodeURIComponent).join('/')}${this.permit}`;
  }

  serves({ pathname }: URL): boolean {
    return /^\/(chat-)?files\//.test(pathname);
  }

  /** The file at an address; none for an address that lacks its token or signature. */
  at({ pathname, search }: URL): Blob | undefined {
    const [, root, ...rest] = pathname.split('/');
    const path = decodeURIComponent(rest.join('/'));
    if (root === 'chat-files') return this.get(`chat/${path}`);
    const isOpen = this.open.some((beginning) => path.startsWith(beginning));
    return isOpen || search.startsWith(this.permit) ? this.get(path) : undefined;
  }

  private get permit(): string {
    return ['', token, '?signature=sandbox'][this.photostatus];
  }
}
