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
const storedSignature = async () =>
  ifComplete(readAs(ImSignature, parseJson(await storage.get('user_sig')), 'user_sig'));

const MINUTE_MS = 60_000;
/**
 * After another client has taken over, the second return within a minute waits this long, and each further one twice as
 * long.
 */
const FIRST_RETURN_DELAY_MS = 3000;
const MAX_RETURN_DELAY_MS = 5 * MINUTE_MS;

/** One connection to the message service, from the start of the channel to its stop. */
class Connection {
  private isOpen = true;
  private client?: ReturnType<typeof TimSDK.create>;
  private signature?: ImSignature;
  /** The next log-in requests a new signature first. Until there is one, it uses the old one. */
  private isStale = false;
  private state: 'loggedOut' | 'loggingIn' | 'loggedIn' = 'loggedOut';
  private loginTimer?: ReturnType<typeof setTimeout>;
  /** failed log-ins and lost connections since the last connection that held for a minute */
  private failures = 0;
  private loggedInAt = 0;
  private returnDelay = 0;
  /** events of the current burst; undefined if none has arrived within `BURST_MS` */
  private burst?: CourseEvent[];

  constructor() {
    void this.login();
  }

  private createClient({ SDKAppID }: ImSignature) {
    const client = TimSDK.create();
    client.init({ SDKAppID: typeof SDKAppID === 'number' ? SDKAppID : settings.imApp });
    for (const [event, handler] of this.handlers) client.on(event, handler);
    return client;
  }

  /** Requests a new signature. An answer after the stop is dropped, since another user may be signed in by then. */
  private async sign() {
    const answer = await inBackground(() => IMApi.querySign());
    const signature = answer?.success ? ifComplete(answer.data) : undefined;
    if (!this.isOpen || !signature) return;
    void storage.set({ user_sig: JSON.stringify(signature) });
    this.isStale = false;
    return signature;
  }

  private async login() {
    clearTimeout(this.loginTimer);
    if (!this.isOpen || this.state !== 'loggedOut') return;
    this.state = 'loggingIn';
    try {
      this.signature ??= await storedSignature();
      if (!this.signature || this.isStale) this.signature = (await this.sign()) ?? this.signature;
      if (!this.isOpen) return;
      if (!this.signature) throw new Error('There is no signature to log in with.');
      this.client ??= this.createClient(this.signature);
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
      this.retryLogin();
    }
  }
  /**
   * Failures are only forgotten after a minute, or a connection that keeps breaking would reconnect without any pause.
   */
  private disconnected() {
    if (this.state === 'loggedIn' && Date.now() - this.loggedInAt > MINUTE_MS) this.failures = 0;
    this.state = 'loggedOut';
  }
  private loginAfter(time: number) {
    clearTimeout(this.loginTimer);
    if (this.isOpen) this.loginTimer = setTimeout(() => void this.login(), time);
  }
  private retryLogin() {
    this.failures++;
    // After two failures, the signature itself may be too old.
    if (this.failures === 2) this.isStale = true;
    this.loginAfter(this.failures === 1 ? 0 : backoffDelay(this.failures - 1));
  }

  private handlers = new Map<ImEvent, (data: { body?: unknown }) => void>([
    [TimSDK.EVENT.TEXT_MESSAGE, ({ body }) => this.receive(body)],
    [
      TimSDK.EVENT.FAIL,
      () => {
        // If a log-in is running, it fails by itself.
        if (this.state !== 'loggedIn') return;
        this.disconnected();
        this.retryLogin();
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
    this.disconnected();
    const isRepeated = this.returnDelay > 0 && Date.now() - this.loggedInAt < MINUTE_MS;
    const delay = isRepeated ? this.returnDelay : 0;
    this.returnDelay = isRepeated ? Math.min(this.returnDelay * 2, MAX_RETURN_DELAY_MS) : FIRST_RETURN_DELAY_MS;
    if (await storage.get('access_token')) this.loginAfter(delay);
  }
  private async renew() {
    this.disconnected();
    this.isStale = true;
    if (await storage.get('access_token')) this.retryLogin();
  }

  /** The user or the network is back: skips the delay before the next log-in. */
  retryNow() {
    if (this.state === 'loggedIn') this.client?.check();
    if (this.state !== 'loggedOut') return;
    // Earlier failures may only have been due to the missing network.
    this.failures = 0;
    void this.login();
  }
  async close() {
    this.isOpen = false;
    clearTimeout(this.loginTimer);
    const { client } = this;
    if (!client) return;
    for (const [event, handler] of this.handlers) client.off(event, handler);
    await client.logout().catch(() => undefined);
    client.unInit();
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
      yield race([take(STOP), retryOnStart]);
    } finally {
      void connection.close();
    }
  }
}

export const connectionFlows = () => [fork(keepConnected)];
