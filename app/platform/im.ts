import { settings } from './settings';

export const EVENT = {
  SUCCESS: 'success',
  TEXT_MESSAGE: 'text',
  FAIL: 'fail',
  KICKED_OFFLINE: 'kicked',
  USER_SIG_EXPIRED: 'expired',
} as const;
export type ImEvent = (typeof EVENT)[keyof typeof EVENT];
/** Only text messages have a body. */
type Handler = (data: { body?: unknown }) => void;

/** A client of the instant-messaging service. */
interface ImKit {
  init(options: { SDKAppID?: number }): void;
  on(event: ImEvent, handler: Handler): void;
  off(event: ImEvent, handler: Handler): void;
  /** Fails when the service doesn't let the user in, or can't be reached. */
  login(userID: string, userSig: string): Promise<void>;
  logout(): Promise<void>;
  /** Where there is reason to doubt the line: it fails soon, unless the service gives a sign of life. */
  check(): void;
  unInit(): void;
}

/** Networks may lose a line without a word: one that is silent for so long is gone. */
const PULSE = 30_000;
const PATIENCE = 4_000;

const ALIVE = '{"pulse":true}';

/** The service over a WebSocket. A kit of the service's maker can take its place, for it has the same operations. */
class SocketKit implements ImKit {
  private handlers = new Map<ImEvent, Set<Handler>>();
  private line?: WebSocket;
  private pulse?: ReturnType<typeof setInterval>;
  private heard = 0;
  private loggingIn?: { resolve: () => void; reject: (reason: Error) => void };

  init() {}
  on(event: ImEvent, handler: Handler) {
    this.handlers.set(event, (this.handlers.get(event) ?? new Set()).add(handler));
  }
  off(event: ImEvent, handler: Handler) {
    this.handlers.get(event)?.delete(handler);
  }

  login(userID: string, userSig: string) {
    return new Promise<void>((resolve, reject) => {
      this.loggingIn = { resolve, reject };
      const login = JSON.stringify({ login: { userID, userSig } });
      if (this.line) this.line.send(login);
      else this.open(login);
    });
  }
  async logout() {
    this.close();
  }
  unInit() {
    this.handlers.clear();
  }

  check() {
    const { line, heard } = this;
    // A line that still opens shows by itself whether it can.
    if (line?.readyState !== WebSocket.OPEN) return;
    line.send(ALIVE);
    setTimeout(() => heard === this.heard && this.lose(line), PATIENCE);
  }

  private lose(line: WebSocket) {
    if (line !== this.line) return;
    this.close();
    this.tell(EVENT.FAIL);
  }

  private open(greeting: string) {
    const line = new WebSocket(settings.imService());
    this.line = line;
    let before = this.heard;
    const lost = () => this.lose(line);
    line.onopen = () => line.send(greeting);
    line.onerror = lost;
    line.onclose = lost;
    line.onmessage = ({ data }) => {
      this.heard++;
      const { event, body } = JSON.parse(String(data)) as { event: ImEvent | 'pulse'; body?: unknown };
      if (event !== 'pulse') this.tell(event, body);
    };
    this.pulse = setInterval(() => {
      if (before === this.heard) return lost();
      before = this.heard;
      line.send(ALIVE);
    }, PULSE);
  }

  private close() {
    clearInterval(this.pulse);
    const { line } = this;
    this.line = undefined;
    line?.close();
  }

  private tell(event: ImEvent, body?: unknown) {
    if (event === EVENT.SUCCESS) this.loggingIn?.resolve();
    else if (event !== EVENT.TEXT_MESSAGE) this.loggingIn?.reject(new Error(event));
    if (event !== EVENT.TEXT_MESSAGE) this.loggingIn = undefined;
    for (const handler of [...(this.handlers.get(event) ?? [])]) handler({ body });
  }
}

export const TimSDK = { EVENT, create: (): ImKit => new SocketKit() };
