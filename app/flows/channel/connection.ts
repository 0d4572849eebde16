import { call, fork, race, take } from 'redux-saga/effects';
import { ImActions } from '#/actions';
import { parseJson } from '#/domain/json';
import { readAs } from '#/domain/read';
import { CourseEvent, ImSignature } from '#/domain/records';
import { IMApi } from '#/net/api';
import { markStale } from '#/net/connectivity';
import { inBackground } from '#/net/request';
import { type ImEvent, TimSDK } from '#/platform/im';
import { settings } from '#/platform/settings';
import { storage } from '#/platform/storage';
import { backoffDelay } from '#/platform/wait';
import { dispatch } from '#/session/session';
import { clearPick } from '../course/activities';
import { BURST_MS } from '../debounce';

const ifComplete = (signature: ImSignature | undefined) =>
  signature?.userID && signature.userSig ? signature : undefined;

const MINUTE_MS = 60_000;
/**
 * After another client has taken over, the second return within a minute waits this long, and each further one twice as
 * long.
 */
const FIRST_RETURN_DELAY_MS = 3000;
const MAX_RETURN_DELAY_MS = 5 * MINUTE_MS;

/** One connection to the message service, from the start of the channel to its stop. */
class Connection {
  /** Resolves when there is no signature to log in with. The next start creates a new connection. */
  readonly ended: Promise<void>;
  private end = () => {};
  private isOpen = true;
  private client = TimSDK.create();
  private signature?: ImSignature;
  private state: 'loggedOut' | 'loggingIn' | 'renewing' | 'loggedIn' = 'loggedOut';
  private loginTimer?: ReturnType<typeof setTimeout>;
  /** refused log-ins and lost connections since the last connection that held for a minute */
  private failures = 0;
  private loggedInAt = 0;
  private returnDelay = 0;
  /** events of the current burst; undefined if none has arrived within `BURST_MS` */
  private burst?: CourseEvent[];

  constructor() {
    this.ended = new Promise((resolve) => {
      this.end = resolve;
    });
    this.start().catch(this.end);
  }

  private async start() {
    const stored = parseJson(await storage.get('user_sig'));
    this.signature = ifComplete(readAs(ImSignature, stored, 'user_sig')) ?? (await this.sign());
    if (!this.isOpen) return;
    if (!this.signature) return this.end();
    const { SDKAppID } = this.signature;
    this.client.init({ SDKAppID: typeof SDKAppID === 'number' ? SDKAppID : settings.imApp });
    for (const [event, handler] of this.handlers) this.client.on(event, handler);
    await this.login();
  }

  /** Requests a new signature. An answer after the stop is dropped, since another user may be signed in by then. */
  private async sign() {
    const answer = await inBackground(() => IMApi.querySign());
    const signature = answer?.success ? ifComplete(answer.data) : undefined;
    if (!this.isOpen || !signature) return;
    void storage.set({ user_sig: JSON.stringify(signature) });
    return signature;
  }

  private async login() {
    clearTimeout(this.loginTimer);
    if (!this.isOpen || !this.signature || this.state !== 'loggedOut') return;
    this.state = 'loggingIn';
    try {
      await this.client.login(this.signature.userID, this.signature.userSig);
      this.state = 'loggedIn';
      const isBack = this.failures > 0 || this.loggedInAt > 0;
      this.failures = Math.min(this.failures, 1);
      this.loggedInAt = Date.now();
      if (!isBack) return;
      // The event that ends a pick may have been missed, and no request tells who is picked.
      clearPick();
      markStale();
    } catch {
      // Kicked out or expired meanwhile: the handlers of these events log in again.
      if (this.state !== 'loggingIn') return;
      this.state = 'loggedOut';
      await this.retryLogin();
    }
  }
  /**
   * Failures are only forgotten after a minute, or a connection that keeps breaking would reconnect without any pause.
   */
  private disconnected(state: 'loggedOut' | 'renewing') {
    if (this.state === 'loggedIn' && Date.now() - this.loggedInAt > MINUTE_MS) this.failures = 0;
    this.state = state;
  }
  private loginAfter(time: number) {
    clearTimeout(this.loginTimer);
    if (this.isOpen) this.loginTimer = setTimeout(() => void this.login(), time);
  }
  private async retryLogin() {
    this.failures++;
    // After two failures, the signature itself may be too old.
    if (this.failures === 2) this.signature = (await this.sign()) ?? this.signature;
    this.loginAfter(this.retryDelay());
  }
  private retryDelay = () => (this.failures === 1 ? 0 : backoffDelay(this.failures - 1));

  private handlers = new Map<ImEvent, (data: { body?: unknown }) => void>([
    [TimSDK.EVENT.TEXT_MESSAGE, ({ body }) => this.receive(body)],
    [
      TimSDK.EVENT.FAIL,
      () => {
        // If a log-in is running, it fails by itself.
        if (this.state !== 'loggedIn') return;
        this.disconnected('loggedOut');
        void this.retryLogin();
      },
    ],
    [TimSDK.EVENT.KICKED_OFFLINE, () => void this.returnLater()],
    [TimSDK.EVENT.USER_SIG_EXPIRED, () => void this.renew()],
  ]);

  /** A message that can't be read is dropped. */
  private receive(body: unknown) {
    const event = readAs(CourseEvent, typeof body === 'string' ? parseJson(body) : body, 'the message service');
    if (!event) return;
    if (this.burst) this.burst.push(event);
    else this.deliver([event]);
  }
  /** Delivers the first event at once, and those that follow it closely as one batch. */
  private deliver(events: CourseEvent[]) {
    for (const event of events) dispatch(ImActions.textMessageReceive(event));
    this.burst = [];
    setTimeout(() => {
      const burst = this.burst ?? [];
      this.burst = undefined;
      if (this.isOpen && burst.length) this.deliver(burst);
    }, BURST_MS);
  }

  /** Another client of the same user has taken over. The delays grow, or both would kick each other out without end. */
  private async returnLater() {
    this.disconnected('loggedOut');
    const isRepeated = this.returnDelay > 0 && Date.now() - this.loggedInAt < MINUTE_MS;
    const delay = isRepeated ? this.returnDelay : 0;
    this.returnDelay = isRepeated ? Math.min(this.returnDelay * 2, MAX_RETURN_DELAY_MS) : FIRST_RETURN_DELAY_MS;
    if (await storage.get('access_token')) this.loginAfter(delay);
  }
  private async renew() {
    this.disconnected('renewing');
    if (!(await storage.get('access_token'))) return;
    this.signature = await this.sign();
    this.state = 'loggedOut';
    this.failures++;
    if (this.signature) this.loginAfter(this.retryDelay());
    else this.end();
  }

  /** The user or the network is back: skips the delay before the next log-in. */
  retryNow() {
    if (this.state === 'loggedIn') this.client.check();
    if (this.state !== 'loggedOut' || !this.signature) return;
    // Earlier failures may only have been due to the missing network.
    this.failures = 0;
    void this.login();
  }
  async close() {
    this.isOpen = false;
    clearTimeout(this.loginTimer);
    for (const [event, handler] of this.handlers) this.client.off(event, handler);
    await this.client.logout().catch(() => undefined);
    this.client.unInit();
  }
}

const { type: START } = ImActions.startListener;
const { type: STOP } = ImActions.stopListener;

/**
 * Keeps the user logged in to the message service from each start to the next stop. Further starts only retry at once.
 */
function* keepConnected() {
  for (;;) {
    yield take(START);
    const connection = new Connection();
    try {
      const retryOnStart = call(function* () {
        for (;;) {
          yield take(START);
          connection.retryNow();
        }
      });
      yield race([call(() => connection.ended), take(STOP), retryOnStart]);
    } finally {
      void connection.close();
    }
  }
}

export const connectionFlows = () => [fork(keepConnected)];
