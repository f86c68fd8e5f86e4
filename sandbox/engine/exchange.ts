/** What a client posts; each operation knows its own fields. Those of a form come likewise, a file as a `File`. */
export type Body = Record<string, unknown>;

/** Most operations answer with a record, a few with a bare value. A text goes out as it is, a `Blob` as a file. */
export type Reply = object | number | boolean | string | null;

/** Where a request went, and who asked. */
export interface Asked<Who> {
  /** The first piece of the path: "demo" for the demo tenant's server, "directory", "chat" … */
  server: string;
  method: string;
  query: URLSearchParams;
  /** The person whose session the request carries. */
  person?: Who;
}

export type Answer<Who> = (body: Body, asked: Asked<Who>) => Reply;

/** A request as the servers remember it. */
export interface Received {
  server: string;
  method: string;
  operation: string;
  query: Record<string, string>;
  body: Body;
}

/** What goes back over the wire. */
export interface Outcome {
  /** 0 when the connection breaks. */
  status: number;
  type: string;
  content: string | Blob;
}

/** Thrown by an answer to make the server fail as a network or a proxy would. */
export class Unreachable extends Error {
  readonly status: number;

  constructor(status = 0) {
    super(`No answer (${status})`);
    this.status = status;
  }
}

export function outcomeOf(reply: Reply): Outcome {
  if (reply instanceof Blob) return { status: 200, type: reply.type || 'application/octet-stream', content: reply };
  if (typeof reply === 'string') return { status: 200, type: 'text/plain; charset=utf-8', content: reply };
  return { status: 200, type: 'application/json', content: JSON.stringify(reply) };
}
