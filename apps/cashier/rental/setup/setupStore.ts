import { businessTypeBySlug, ownTypeWord } from '@meradin/domain/outlet/businessType';
import { businessTypeLabelKey } from '@meradin/domain/outlet/businessTypeNames';
import { isPriced } from '@meradin/domain/rental/clock/priceWindow';
import { setCourtSport } from '@meradin/domain/rental/setup/courtSport';
import { addKelas, addKind, refitPackages, removeKind } from '@meradin/domain/rental/setup/draftKinds';
import { refitTarif } from '@meradin/domain/rental/setup/refitTarif';
import { type RentalSetupDraft, rentalSetupInitial } from '@meradin/domain/rental/setup/setupDraft';
import type { RentalSetupFacts } from '@meradin/domain/rental/setup/setupTax';
import { rentalTemplate } from '@meradin/domain/rental/setup/templates';
import { setUnitCount } from '@meradin/domain/rental/setup/unitNames';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { SavedRentalSetupDraft } from '@meradin/wire/rental/rentalConfig';
import { gotNoAnswer, wasNotSent } from '../../api/http/errors';
import { fetchCourtSport } from '../../api/onboarding/onboardingStatus';
import {
  fetchSetupDraft,
  postSetupCommit,
  putSetupDraft,
  saveCachedRentalConfig,
} from '../../api/rental/rentalConfig';
import { announceRentalConfigChange } from '../../api/rental/rentalConfigChange';
import { type DraftSaver, makeDraftSaver } from '../../api/rental/setupDraftSaver';
import { loadCachedTables, refreshTablesCache } from '../../api/tables/tables';
import { newClientEventId } from '../../api/write/clientEventId';
import { currentLang, translate } from '../../i18n/translate';
import { parseClock } from '../../kit/format/clock';
import { createStore, useStore } from '../../platform/createStore';
import { type PlanHolder, paidPriceRefusal, planCommit } from './wizardModel';

const SAVE_AFTER_MS = 800;

/** The setup that is going on. It outlives its screens: a tablet turns, or somebody needs the till in between. */
export interface SetupState {
  draft: RentalSetupDraft;
  /** Another device went on with it. */
  elsewhere: SavedRentalSetupDraft | null;
  committing: boolean;
  /** The server may have it: only that very setup may be sent until it answers. */
  unanswered: boolean;
  failure: unknown;
}

const setup = createStore<SetupState | null>(null);
export const useSetup = () => useStore(setup);

let saver: DraftSaver | null = null;
let timer: ReturnType<typeof setTimeout> | undefined;
let commitRun: Promise<boolean> | null = null;
let canPayMinutes = true;
const holder: PlanHolder = { current: null };

const change = (part: Partial<SetupState>) => setup.set((now) => now && { ...now, ...part });

/** Counts the setups that were opened: an answer that comes late must not bring back another outlet's. */
let opened = 0;

/** Goes on where the owner stopped, on whichever device that was. */
export async function openSetup(outlet: Outlet): Promise<void> {
  if (setup.get()?.draft.outletId === outlet.id) return;
  closeSetup();
  opened += 1;
  const turn = opened;
  const saved = await fetchSetupDraft(outlet.id).catch(() => ({ draft: null, version: 0 }));
  const draft =
    (saved.draft as RentalSetupDraft | null) ??
    newDraft(outlet, await tableCodes(outlet.id), await courtSportOf(outlet));
  if (turn !== opened) return;
  setup.set({ draft, elsewhere: null, committing: false, unanswered: false, failure: null });
  saver = makeDraftSaver({
    initialVersion: saved.version,
    put: (now: RentalSetupDraft, version) => putSetupDraft(now, version, outlet.id),
    getDraft: () => setup.get()?.draft ?? draft,
    onConflict(error) {
      const { body } = error as { body?: { error?: string } & SavedRentalSetupDraft };
      if (body?.error === 'draft_outdated') change({ elsewhere: body });
    },
  });
}

/**
 * The owner has said something else about a hall that rents nothing yet. Another sport changes names and prices, another
 * type begins anew.
 */
export async function followHall(outlet: Outlet, sport?: string): Promise<void> {
  await openSetup(outlet);
  const court = sport === undefined ? await courtSportOf(outlet) : sport;
  const taken = await tableCodes(outlet.id);
  editSetup((draft) => {
    if (sport === undefined) Object.assign(draft, newDraft(outlet, taken, court));
    else {
      setCourtSport(draft, 'other', court ? courtOf(court) : null);
      leaveOpen(draft, 'other');
    }
  });
}

const courtSportOf = async ({ business_type }: Outlet) =>
  business_type === 'lapangan' ? await fetchCourtSport() : undefined;

const courtOf = (sport: string) => ({
  name: translate(`rental.setup.sport.${sport}`, currentLang() ?? 'ID'),
  sport,
});

/** The café's tables, so that no unit is called like one of them. */
async function tableCodes(outletId: string): Promise<string[]> {
  await refreshTablesCache(outletId).catch(() => {});
  const tables = (await loadCachedTables(outletId)) ?? [];
  return tables.flatMap(({ archived_at, code }) => (archived_at ? [] : code));
}

/** What a place of this type rents out for sure. */
const KIND_OF_TYPE: Record<string, string> = {
  billiard: 'billiard',
  karaoke: 'karaoke',
  console: 'console',
  mahjong: 'mahjong',
  lapangan: 'other',
};

/** Of a hall that rents out none of the kinds with a name of their own. */
function ownWordOf(type: string): string | undefined {
  const known = businessTypeBySlug(type);
  if (known?.group !== 'hiburan' || KIND_OF_TYPE[type]) return ownTypeWord(type);
  return translate(businessTypeLabelKey(known.slug), currentLang() ?? 'ID');
}

/** What has no list of its own may cost anything: its owner says it, instead of changing what was guessed. */
function leaveOpen(draft: RentalSetupDraft, kind: string): void {
  if (kind !== 'other' || draft.kinds.some((each) => each.kind === kind && each.label?.sport)) return;
  for (const { key } of draft.kelas.filter((each) => each.kind === kind))
    for (const window of draft.windows[key] ?? []) if (!window.price_manual) window.price_per_hour = 0;
}

/** Somebody still has to say what an hour costs. */
export const lacksPrice = ({ kelas, follows, windows }: RentalSetupDraft): boolean =>
  kelas.some(
    ({ key }) =>
      !follows[key] &&
      windows[key]?.some((each) => isPriced(each) && each.price_per_hour === 0 && !each.price_manual),
  );

/** When a place is open that is no hall. */
const BY_DAY = ['08:00', '22:00'] as const;

function newDraft(
  { id, opens_at, closes_at, business_type = '' }: Outlet,
  taken: readonly string[],
  sport?: string,
): RentalSetupDraft {
  const draft = { ...rentalSetupInitial(), outletId: id };
  const word = ownWordOf(business_type);
  const hours = word && !(opens_at && closes_at) ? BY_DAY : [opens_at, closes_at];
  const [open, close] = hours.map((text) => parseClock((text ?? '').slice(0, 5)));
  if (open && close) {
    const [open_min, close_min] = [open, close].map(({ h, m }) => h * 60 + m) as [number, number];
    if (open_min === close_min) draft.hours.mode = '24h';
    else draft.hours.days = draft.hours.days.map((day) => ({ ...day, open_min, close_min }));
  }
  // Nobody has said anything about the tax yet.
  draft.tax = { ...draft.tax, collect: true, bapendaChecked: false };
  const kind = word ? 'other' : KIND_OF_TYPE[business_type];
  if (kind) addKind(draft, kind, taken);
  if (kind && sport) setCourtSport(draft, kind, courtOf(sport));
  const own = word && draft.kinds.find((each) => each.kind === kind);
  if (own) own.label = { name: word };
  if (kind) leaveOpen(draft, kind);
  refitPackages(draft);
  return draft;
}

export function closeSetup(): void {
  clearTimeout(timer);
  setup.set(null);
  saver = null;
  holder.current = null;
  canPayMinutes = true;
}

/** `edit` changes a copy, which then counts. Nothing changes while the server may have the setup already. */
export function editSetup(edit: (draft: RentalSetupDraft) => void): void {
  const now = setup.get();
  if (!now || now.committing || now.unanswered) return;
  const draft: RentalSetupDraft = JSON.parse(JSON.stringify(now.draft));
  edit(draft);
  refitPackages(draft);
  setup.set({ ...now, draft, failure: null });
  clearTimeout(timer);
  timer = setTimeout(() => void saver?.save(), SAVE_AFTER_MS);
}

export function takeElsewhere(): void {
  const { elsewhere } = setup.get() ?? {};
  if (!elsewhere) return;
  saver?.setVersion(elsewhere.version);
  change({
    elsewhere: null,
    ...(elsewhere.draft && { draft: elsewhere.draft as unknown as RentalSetupDraft }),
  });
}

export function keepMine(): void {
  const { elsewhere } = setup.get() ?? {};
  if (!elsewhere) return;
  saver?.setVersion(elsewhere.version);
  change({ elsewhere: null });
  void saver?.save();
}

export function toggleKind(draft: RentalSetupDraft, kind: string, taken: readonly string[]): void {
  if (draft.kinds.some((each) => each.kind === kind)) removeKind(draft, kind);
  else {
    addKind(draft, kind, taken);
    leaveOpen(draft, kind);
  }
}

const keyOf = (kind: string, index: number) => {
  const template = rentalTemplate(kind).kelas[index];
  return template && `${kind}:${template.key}`;
};

/** How many there are in all, the better ones included. */
export function setTotal(
  draft: RentalSetupDraft,
  kind: string,
  total: number,
  taken: readonly string[],
): void {
  const [first, ...others] = draft.kelas.filter((each) => each.kind === kind);
  if (!first) return;
  const better = others.reduce((sum, { count }) => sum + count, 0);
  setUnitCount(draft, first.key, Math.max(0, total - better), taken);
}

/** How many of them are the better ones; the others become fewer by as many. */
export function setVip(draft: RentalSetupDraft, kind: string, count: number, taken: readonly string[]): void {
  const [regular, vip] = [keyOf(kind, 0), keyOf(kind, 1)];
  if (!regular || !vip) return;
  const countOf = (key: string) => draft.kelas.find((each) => each.key === key)?.count ?? 0;
  const total = countOf(regular) + countOf(vip);
  if (count === 0) {
    draft.kelas = draft.kelas.filter(({ key }) => key !== vip);
    draft.packages = draft.packages.filter(({ kelasKey }) => kelasKey !== vip);
    delete draft.windows[vip];
    delete draft.follows[vip];
  } else if (countOf(vip) === 0) addKelas(draft, kind, vip.slice(kind.length + 1), count, taken);
  else setUnitCount(draft, vip, count, taken);
  setUnitCount(draft, regular, Math.max(0, total - count), taken);
}

/** Prices reach as far as the outlet is open. */
export function setHours(draft: RentalSetupDraft, hours: RentalSetupDraft['hours']): void {
  draft.hours = hours;
  refitTarif(draft);
}

/** True once the outlet rents. A second press joins the one that runs. */
export function commitSetup(facts: RentalSetupFacts | null, paidPriceAvailable: boolean): Promise<boolean> {
  commitRun ??= commit(facts, paidPriceAvailable).finally(() => {
    commitRun = null;
  });
  return commitRun;
}

export class SetupNotSaved extends Error {}

async function commit(facts: RentalSetupFacts | null, paidPriceAvailable: boolean): Promise<boolean> {
  const now = setup.get();
  if (!now) return false;
  clearTimeout(timer);
  change({ committing: true, failure: null });
  try {
    // What the server may have already isn't saved as a draft again.
    if (!holder.current && !(await saver?.save())) throw new SetupNotSaved();
    const body = planCommit(now.draft, holder, newClientEventId, facts, paidPriceAvailable && canPayMinutes);
    const { config } = await postSetupCommit(body);
    holder.current = null;
    await saveCachedRentalConfig(config).catch(() => {});
    announceRentalConfigChange();
    return true;
  } catch (error) {
    const isUnknown = holder.current !== null && gotNoAnswer(error) && !wasNotSent(error);
    if (!isUnknown) holder.current = null;
    if (paidPriceRefusal(error)) canPayMinutes = false;
    change({ failure: error, unanswered: isUnknown });
    return false;
  } finally {
    change({ committing: false });
  }
}
