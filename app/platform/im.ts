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
  /** Rejects when the service refuses the user or can't be reached. */
  login(userID: string, userSig: string): Promise<void>;
  logout(): Promise<void>;
  /** Tests the connection: unless the service responds soon, it fails. */
  check(): void;
  unInit(): void;
}

/** Networks may drop a connection without an event: one that is silent for this long is lost. */
const HEARTBEAT_MS = 30_000;
const HEARTBEAT_TIMEOUT_MS = 4_000;

const HEARTBEAT = '{"pulse":true}';

/** The service over a WebSocket, with the same methods as the SDK of its maker, which could replace this class. */
class SocketKit implements ImKit {
  private handlers = new Map<ImEvent, Set<Handler>>();
  private socket?: WebSocket;
  private heartbeat?: ReturnType<typeof setInterval>;
  private messageCount = 0;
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
      if (this.socket) this.socket.send(login);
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
    const { socket, messageCount } = this;
    // One that is still connecting fails by itself.
    if (socket?.readyState !== WebSocket.OPEN) return;
    socket.send(HEARTBEAT);
    setTimeout(() => messageCount === this.messageCount && this.fail(socket), HEARTBEAT_TIMEOUT_MS);
  }

  private fail(socket: WebSocket) {
    if (socket !== this.socket) return;
    this.close();
    this.emit(EVENT.FAIL);
  }

  private open(login: string) {
    const socket = new WebSocket(settings.imService());
    this.socket = socket;
    let before = this.messageCount;
    const fail = () => this.fail(socket);
    socket.onopen = () => socket.send(login);
    socket.onerror = fail;
    socket.onclose = fail;
    socket.onmessage = ({ data }) => {
      this.messageCount++;
      const { event, body } = JSON.parse(String(data)) as { event: ImEvent | 'pulse'; body?: unknown };
      if (event !== 'pulse') this.emit(event, body);
    };
    this.heartbeat = setInterval(() => {
      if (before === this.messageCount) return fail();
      before = this.messageCount;
      socket.send(HEARTBEAT);
    }, HEARTBEAT_MS);
  }

  private close() {
    clearInterval(this.heartbeat);
    const { socket } = this;
    this.socket = undefined;
    socket?.close();
  }

  private emit(event: ImEvent, body?: unknown) {
    if (event === EVENT.SUCCESS) this.loggingIn?.resolve();
    else if (event !== EVENT.TEXT_MESSAGE) this.loggingIn?.reject(new Error(event));
    if (event !== EVENT.TEXT_MESSAGE) this.loggingIn = undefined;
    for (const handler of [...(this.handlers.get(event) ?? [])]) handler({ body });
  }
}

export const TimSDK = { EVENT, create: (): ImKit => new SocketKit() };
