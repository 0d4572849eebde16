import { call, fork, race, take } from 'redux-saga/effects';
import { ImActions } from '#/actions';
import { readRecord } from '#/domain/json';
import { readAs } from '#/domain/read';
import { CourseEvent, ImSignature } from '#/domain/records';
import { IMApi } from '#/net/api';
import { markStale } from '#/net/connectivity';
import { type ImEvent, TimSDK } from '#/platform/im';
import { settings } from '#/platform/settings';
import { storage } from '#/platform/storage';
import { backoffDelay } from '#/platform/wait';
import { dispatch } from '#/session/session';
import { clearPick } from '../course/activities';
import { BURST_MS } from '../debounce';

const usable = (info: ImSignature | undefined) => (info?.userID && info.userSig ? info : undefined);

const RETRY = 3000;
const MINUTE = 60_000;
const LONGEST = 5 * MINUTE;

/** One connection, from the start of the channel to its stop. */
class Line {
  /** Ends by itself when there is nothing to log in with: the next start begins anew. */
  readonly ended: Promise<void>;
  private end = () => {};
  private open = true;
  private kit = TimSDK.create();
  private info?: ImSignature;
  private state: 'out' | 'trying' | 'signing' | 'in' = 'out';
  private retry?: ReturnType<typeof setTimeout>;
  /** refused log-ins and broken lines since one stood for a minute */
  private failures = 0;
  /** when the user got in last, and how long the next return waits after another client has taken the place */
  private enteredAt = 0;
  private patience = 0;
  /** events that wait; nothing while none has come for a moment */
  private waiting?: CourseEvent[];

  constructor() {
    this.ended = new Promise((resolve) => {
      this.end = resolve;
    });
    this.start().catch(this.end);
  }

  private async start() {
    const kept = readRecord(await storage.get('user_sig'));
    this.info = usable(readAs(ImSignature, kept, 'user_sig')) ?? (await this.sign());
    if (!this.open) return;
    if (!this.info) return this.end();
    const { SDKAppID } = this.info;
    this.kit.init({ SDKAppID: typeof SDKAppID === 'number' ? SDKAppID : settings.imApp });
    for (const [event, handler] of this.handlers) this.kit.on(event, handler);
    await this.login();
  }

  /** Has the school sign the user in anew. An answer that comes after the stop belongs to nobody. */
  private async sign() {
    const answer = await IMApi.querySign();
    const info = answer?.success ? usable(answer.data) : undefined;
    if (!this.open || !info) return;
    void storage.set({ user_sig: JSON.stringify(info) });
    return info;
  }

  private async login() {
    clearTimeout(this.retry);
    if (!this.open || !this.info || this.state !== 'out') return;
    this.state = 'trying';
    try {
      await this.kit.login(this.info.userID, this.info.userSig);
      this.state = 'in';
      const isBack = this.failures > 0 || this.enteredAt > 0;
      this.failures = Math.min(this.failures, 1);
      this.enteredAt = Date.now();
      if (!isBack) return;
      // Nobody can ask whether somebody is still picked, and the end of that may have been missed.
      clearPick();
      markStale();
    } catch {
      // Put off or expired meanwhile: that has its own way back.
      if (this.state !== 'trying') return;
      this.state = 'out';
      await this.fail();
    }
  }
  /** A line that breaks again within a minute must not be opened and broken without end. */
  private leave(state: 'out' | 'signing') {
    if (this.state === 'in' && Date.now() - this.enteredAt > MINUTE) this.failures = 0;
    this.state = state;
  }
  private loginAfter(time: number) {
    clearTimeout(this.retry);
    if (this.open) this.retry = setTimeout(() => void this.login(), time);
  }
  private async fail() {
    this.failures++;
    // What the service refuses again and again may have been signed long ago.
    if (this.failures === 2) this.info = (await this.sign()) ?? this.info;
    this.loginAfter(this.pause());
  }
  private pause = () => (this.failures === 1 ? 0 : backoffDelay(this.failures - 1));

  private handlers = new Map<ImEvent, (data: { body?: unknown }) => void>([
    [TimSDK.EVENT.TEXT_MESSAGE, ({ body }) => this.receive(body)],
    [
      TimSDK.EVENT.FAIL,
      () => {
        // A log-in that is under way reports its failure itself.
        if (this.state !== 'in') return;
        this.leave('out');
        void this.fail();
      },
    ],
    [TimSDK.EVENT.KICKED_OFFLINE, () => void this.makeRoom()],
    [TimSDK.EVENT.USER_SIG_EXPIRED, () => void this.renew()],
  ]);

  /** A message that can't be read is dropped. */
  private receive(body: unknown) {
    const event = readAs(CourseEvent, typeof body === 'string' ? readRecord(body) : body, 'the message service');
    if (!event) return;
    if (this.waiting) this.waiting.push(event);
    else this.handOn([event]);
  }
  private handOn(events: CourseEvent[]) {
    for (const event of events) dispatch(ImActions.textMessageReceive(event));
    this.waiting = [];
    setTimeout(() => {
      const burst = this.waiting ?? [];
      this.waiting = undefined;
      if (this.open && burst.length) this.handOn(burst);
    }, BURST_MS);
  }

  /** Two clients of one user must not throw each other out without end: who is put off again soon waits longer. */
  private async makeRoom() {
    this.leave('out');
    const again = this.patience > 0 && Date.now() - this.enteredAt < MINUTE;
    const wait = again ? this.patience : 0;
    this.patience = again ? Math.min(this.patience * 2, LONGEST) : RETRY;
    if (await storage.get('access_token')) this.loginAfter(wait);
  }
  private async renew() {
    this.leave('signing');
    if (!(await storage.get('access_token'))) return;
    this.info = await this.sign();
    this.state = 'out';
    this.failures++;
    if (this.info) this.loginAfter(this.pause());
    else this.end();
  }

  /** The user or the network has come back: what waits for its time is tried now. */
  hurry() {
    if (this.state === 'in') this.kit.check();
    if (this.state !== 'out' || !this.info) return;
    // Nothing may have come through until now, not even a request for a new signature.
    this.failures = 0;
    void this.login();
  }
  async close() {
    this.open = false;
    clearTimeout(this.retry);
    for (const [event, handler] of this.handlers) this.kit.off(event, handler);
    await this.kit.logout().catch(() => undefined);
    this.kit.unInit();
  }
}

const { type: START } = ImActions.startListener;
const { type: STOP } = ImActions.stopListener;

/** Keeps the user logged in to the message service from a start to the next stop, or to the end of the app. */
function* connection() {
  for (;;) {
    yield take(START);
    const line = new Line();
    try {
      const hurry = call(function* () {
        for (;;) {
          yield take(START);
          line.hurry();
        }
      });
      yield race([call(() => line.ended), take(STOP), hurry]);
    } finally {
      void line.close();
    }
  }
}

export const connectionFlows = () => [fork(connection)];
