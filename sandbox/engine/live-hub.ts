type Hear = (event: string, data: unknown) => void;

/** The live event server: it passes events to every connected phone, and lets an area answer those that phones send. */
export class LiveHub {
  private readonly phones = new Set<Hear>();
  private readonly answers = new Map<string, (data: unknown) => void>();

  /** Connects a phone; the answer disconnects it. */
  connect(hear: Hear): () => void {
    this.phones.add(hear);
    return () => this.phones.delete(hear);
  }

  /** What the server does when a phone sends an event. */
  on(event: string, answer: (data: unknown) => void): void {
    this.answers.set(event, answer);
  }

  /** A phone sends an event. */
  receive(event: string, data: unknown): void {
    this.answers.get(event)?.(data);
  }

  /** Tells every connected phone. */
  tell(event: string, data: unknown): void {
    for (const hear of [...this.phones]) hear(event, data);
  }
}
