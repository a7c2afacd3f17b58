/*
 * Plays random sequences of scanning, ordering and switching pages on a simulated phone, and
 * checks what became of each dish. The pages of one phone share a storage map and a replaced
 * `fetch`, which decides whether an order reaches the test server and whether its answer comes
 * back, at once or held. Steps press the page's own buttons, so its real scripts run. In the end
 * the notes, each used for one dish, are compared between phone and bill.
 */
import { randomUUID } from 'node:crypto';
import fc from 'fast-check';
import { type HTMLInputElement, Window } from 'happy-dom';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { orderItems } from '../bills/rows.ts';
import { attempts } from '../core/attempts.ts';
import { openTill } from '../testing/bills.ts';
import { startTestServer, type TestBusiness, type TestServer } from '../testing/startTestServer.ts';
import { guestRounds } from './roundRows.ts';

let server: TestServer;
let shop: TestBusiness;

beforeAll(async () => {
  server = await startTestServer();
  shop = await server.business();
  await openTill(shop);
  const dish = { name_localized: { 'id-ID': 'Teh' }, kind: 'menu_item', unit_price_minor: 28_000 };
  await shop.owner.post('/v1/items', dish);
});
afterAll(() => server.close());

/**
 * Each phone gets a table of its own, so it starts with no orders from an earlier run.
 */
async function newTable(): Promise<string> {
  const [outlet_id, client_event_id] = [shop.outlet.id, randomUUID()];
  const table = (await shop.owner.post('/v1/tables', { outlet_id, code: client_event_id.slice(0, 8) })).body;
  const code = { client_event_id, outlet_id, mode: 'self_order', table_id: table.id };
  return `/m/qr/${(await shop.owner.post('/v1/qr-codes', code)).body.qr_code.token}`;
}

/** For a page to draw, and a clock to go on. */
const rest = () => new Promise((go) => setTimeout(go, 3));
/**
 * After one of these, `press` waits until the sheet is hidden. That happens on `popstate`, some
 * time after `history.back()`; a label here that leaves the sheet open would make the wait
 * endless.
 */
const CLOSES = /^(×|Kembali ke menu|Tambah)$/;

/** What becomes of an order, and of its answer. */
type Fate = 'fine' | 'lost' | 'refused' | 'busy' | 'never arrived';

/** A guest's phone with all pages that they have opened. They see one of them. */
class Phone {
  readonly added: string[] = [];
  /** What it has called received. */
  readonly received: string[] = [];
  private readonly pages: Window[] = [];
  private readonly kept = new Map<string, string>();
  private page!: Window;
  private next: { fate: Fate; isLate: boolean } = { fate: 'fine', isLate: false };
  /**
   * True while the server works on an order, but not while its finished answer is held back.
   * Otherwise `order` would never return for a late one.
   */
  private isOnItsWay = false;
  /**
   * The held answers, oldest first. Calling one lets it go on to its page.
   */
  private readonly late: (() => void)[] = [];

  constructor(
    private readonly path: string,
    private readonly isPrivate: boolean,
  ) {}

  async scan() {
    const settings = { enableJavaScriptEvaluation: true, suppressInsecureJavaScriptEnvironmentWarning: true };
    const page = new Window({ url: server.url + this.path, settings });
    // Storage and `fetch` are replaced before the document is written, as its scripts may use both
    // when they start.
    const localStorage = {
      getItem: (key: string) => this.kept.get(key) ?? null,
      setItem: (key: string, value: string) => {
        if (this.isPrivate) throw new Error('full');
        this.kept.set(key, value);
      },
    };
    Object.defineProperty(page, 'localStorage', { value: localStorage });
    Object.assign(page, { fetch: this.send });
    page.document.write((await server.nobody.get(this.path)).body);
    this.pages.push(page);
    this.show(-1);
  }

  /**
   * Counts round the pages: 3 with two pages is the second one, and -1 is the newest. On the first
   * scan there is no page before, hence `page?.`.
   */
  show(at: number) {
    const before = this.page;
    this.page = this.pages.at(at % this.pages.length)!;
    for (const page of [before, this.page]) page?.document.dispatchEvent(new page.Event('visibilitychange'));
  }

  private readonly send = async (to: string, { body }: { body: string }) => {
    const answer = (status: number, said: object) => ({ ok: status < 300, status, json: async () => said });
    // `post` turns 429 into an answer marked `isUnread`, so these guests order without knowing a
    // sum.
    if (to.includes('/basket')) return answer(429, {});
    // Taken before the first `await`: a later `order` sets another fate while this answer may
    // still be held.
    const { fate, isLate } = this.next;
    const order: { client_event_id: string; lines: { note: string }[] } = JSON.parse(body);
    // No phone asks as often as a test.
    for (const { id } of server.store.server.list(attempts)) server.store.server.remove(attempts, id);
    // What it has, a server never refuses.
    const isKnown = shop.db.first(guestRounds, { client_event_id: order.client_event_id }) !== undefined;
    // An order that was `lost` and is sent again as `refused` has a known id, so it goes to the
    // server and gets its real answer. With a new id, `refused` stops here and the server hears
    // nothing.
    const isTaken = ['fine', 'lost'].includes(fate) || (fate === 'refused' && isKnown);
    this.isOnItsWay = true;
    const said = isTaken && (await server.nobody.post(to, order)).body;
    this.isOnItsWay = false;
    if (isLate) await new Promise<void>((go) => this.late.push(go));
    // The page can't tell these two apart, but after `lost` the dish is on the bill. Throwing
    // before `received` is filled keeps such a dish out of it.
    if (fate === 'lost' || fate === 'never arrived') throw new Error('no connection');
    if (!said) return answer(fate === 'busy' ? 429 : 200, { trouble: 'Habis' });
    this.received.push(...order.lines.map(({ note }) => note));
    return answer(200, said);
  };

  /** Of those that are late. */
  async getAnswer(which: number) {
    // With two held answers, 3 releases the second. With none, `splice` finds nothing and the step
    // does nothing.
    this.late.splice(which % Math.max(1, this.late.length), 1)[0]?.();
    await rest();
  }
  async getAllAnswers() {
    // The length is read anew each time, so answers that are held meanwhile are released, too.
    while (this.late.length > 0) await this.getAnswer(0);
  }

  /**
   * Answers false where no such button can be pressed, so a random step that makes no sense just
   * passes.
   */
  private async press(name: RegExp): Promise<boolean> {
    const { document } = this.page;
    const sheet = document.getElementById('sheet')!;
    // An open sheet makes the rest of the page inert, which a click from code would ignore.
    const inFront = sheet.hasAttribute('hidden') ? document.body : sheet;
    const button = [...inFront.querySelectorAll('button')].find(
      (each) => !each.disabled && !each.closest('[hidden]') && name.test(each.textContent),
    );
    button?.click();
    await rest();
    while (button && CLOSES.test(button.textContent) && !sheet.hasAttribute('hidden')) await rest();
    return button !== undefined;
  }

  async add(note: string) {
    await this.press(/^(×|Kembali ke menu)$/);
    await this.press(/Teh/);
    const input = this.page.document.querySelector('input[type=text]') as HTMLInputElement | null;
    if (!input) return;
    input.value = note;
    // Setting `value` from code fires no event, so the page has to be told.
    input.dispatchEvent(new this.page.Event('input'));
    if (await this.press(/^Tambah$/)) this.added.push(note);
  }

  async order(next: { fate: Fate; isLate: boolean }) {
    this.next = next;
    await this.press(/^(×|Kembali ke menu)$/);
    await this.press(/Pesanan Anda/);
    await this.press(/^(Pesan|Kirim lagi)$/);
    while (this.isOnItsWay) await rest();
    await rest();
  }

  /** What it would still order. */
  get basket(): string[] {
    // Takes the first key that was ever stored to be the basket; a `Map` keeps that place when the
    // value is set again. A private phone stores nothing and gets the empty one.
    const [kept = '{"lines":[]}'] = this.kept.values();
    return JSON.parse(kept).lines.map(({ note }: { note: string }) => note);
  }

  close = () => Promise.all(this.pages.map((page) => page.happyDOM.close()));
}

const which = fc.nat({ max: 3 });
const fate = fc.constantFrom<Fate>('fine', 'fine', 'fine', 'lost', 'refused', 'busy', 'never arrived');
/**
 * Weights add up to 14, the plain `scan` counting as 1: about one step in 14 opens a page, and
 * eight in 14 add or order.
 */
const step = fc.oneof(
  fc.record({ does: fc.constant('scan' as const) }),
  { weight: 3, arbitrary: fc.record({ does: fc.constant('show' as const), which }) },
  { weight: 4, arbitrary: fc.record({ does: fc.constant('add' as const) }) },
  { weight: 4, arbitrary: fc.record({ does: fc.constant('order' as const), fate, isLate: fc.boolean() }) },
  { weight: 2, arbitrary: fc.record({ does: fc.constant('getAnswer' as const), which }) },
);
type Step = typeof step extends fc.Arbitrary<infer S> ? S : never;

const add: Step = { does: 'add' };
const order: Step = { does: 'order', fate: 'fine', isLate: false };
const lateOrder: Step = { ...order, isLate: true };
const lateRefusal: Step = { ...order, fate: 'refused', isLate: true };
const lostOrder: Step = { ...order, fate: 'lost' };
const showFirst: Step = { does: 'show', which: 0 };
const scan: Step = { does: 'scan' };
const answer: Step = { does: 'getAnswer', which: 0 };
/** Each was ordered under the number of another one, or forgotten. */
const WERE_LOST: Step[][] = [
  [add, order, scan, add, order, showFirst, add, order],
  [add, lateRefusal, scan, order, answer, showFirst, add, order],
  [add, lateRefusal, scan, order, add, showFirst, answer, order],
  [add, lateOrder, scan, order, add, showFirst, answer],
  [add, lateRefusal, scan, lostOrder, showFirst, answer, add, order],
  [scan, add, showFirst, add],
];

/**
 * Counts on through all runs, since they share one shop and `onBill` finds a dish by its note
 * alone.
 */
let dishes = 0;

async function use(phone: Phone, steps: readonly Step[]) {
  await phone.scan();
  for (const now of steps) {
    if (now.does === 'scan') await phone.scan();
    else if (now.does === 'show') phone.show(now.which);
    else if (now.does === 'add') await phone.add(`dish ${++dishes}`);
    else if (now.does === 'order') await phone.order(now);
    else await phone.getAnswer(now.which);
  }
  // Held answers still change the basket, so they must arrive before anything is compared.
  await phone.getAllAnswers();
  await phone.close();
}

test('what a phone calls received is on the bill once, whichever of its pages sent it', async () => {
  await fc.assert(
    fc.asyncProperty(
      fc.array(step, { minLength: 4, maxLength: 20 }),
      fc.boolean(),
      async (steps, isPrivate) => {
        const phone = new Phone(await newTable(), isPrivate);
        await use(phone, steps);
        const { added, received, basket } = phone;
        const onBill = (note: string) => shop.db.list(orderItems, { note }).length;
        expect(received.filter((note) => onBill(note) !== 1)).toEqual([]);
        // A dish without an answer may be on the bill or not, but not twice.
        expect(added.filter((note) => onBill(note) > 1)).toEqual([]);
        // A private window may forget what was chosen on another page.
        const known = new Set([...received, ...(isPrivate ? added : basket)]);
        // After `lost`, a dish is on the bill but not in `received`, so it must still be in the
        // basket to be sent again. For private phones `added` itself is let in, and this line
        // proves nothing.
        expect(added.filter((note) => !known.has(note))).toEqual([]);
      },
    ),
    { numRuns: 20, examples: WERE_LOST.map((steps) => [steps, false]) },
  );
});

test('guests who sent an order from two pages go on as soon as one of them has its answer', async () => {
  const phone = new Phone(await newTable(), false);
  // Both pages send the first dish. The first page gets its answer and adds a second dish; the
  // other answer comes at the very end and must not take that one away.
  await use(phone, [add, lateOrder, scan, lateOrder, showFirst, answer, add]);
  expect(phone.basket).toEqual([phone.added[1]]);
});
