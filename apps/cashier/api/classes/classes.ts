/*
 * Reads and changes class sessions, their plans, open matters and settings through the server.
 * Sessions are also kept in a file cache for each outlet, grouped by day, and `refreshClassWeek`
 * is where a fetched week is merged into the days already held. The calls that change a session or
 * a plan hand the answer to their caller and leave that cache as it is. Settings have a store of
 * their own.
 */
import { addDays } from '@meradin/domain/schedule/businessDay';
import type {
  KelasAttentionRow,
  KelasSession,
  KelasSessionChange,
  KelasSettings,
  KelasSettingsChange,
  KelasTemplate,
  KelasTemplateChange,
  NewKelasEnrolment,
  NewKelasTemplate,
  ReviewKelasAttention,
} from '@meradin/wire/classes/classes';
import { createSettings } from '../cache/createSettings';
import { createScopedFileCache } from '../cache/fileCache';
import { apiFetch, apiSend } from '../http/client';
import { clockNow } from '../http/serverClock';

/**
 * Keys are days such as `2025-03-10`. An empty list means that the day was read and has no
 * classes; a missing key means that nothing is held for it.
 */
export type ClassDays = Record<string, readonly KelasSession[]>;

/** This week's classes can be marked without a connection. */
const cache = createScopedFileCache<ClassDays>({
  name: 'kelas',
  field: 'days',
  scopeKey: 'outletId',
  // An array is an object too, so it has to be ruled out by name. The sessions inside are not
  // checked.
  isPayload: (value): value is ClassDays =>
    typeof value === 'object' && value !== null && !Array.isArray(value),
  fileEveryMs: 5000,
});

export const peekClassDays = cache.peek;
export const loadClassDays = cache.load;
export const subscribeClassDays = cache.subscribe;
export const saveClassDays = cache.save;

/**
 * The names of the first parameter and of the query field are the same on purpose of the
 * shorthand: renaming `outlet_id` would change what the server is asked.
 */
export const fetchClasses = async (outlet_id: string, from: string, to: string): Promise<KelasSession[]> => {
  const query = new URLSearchParams({ outlet_id, from, to });
  return (await apiFetch<{ sessions: KelasSession[] }>(`/v1/class-sessions?${query}`)).sessions;
};

const DAY_MS = 86_400_000;
/**
 * The date is the one in UTC, counted from `clockNow`. If now is 2025-03-10, -9 gives 2025-03-01
 * and 35 gives 2025-04-14.
 */
const utcDay = (days: number) => new Date(clockNow() + days * DAY_MS).toISOString().slice(0, 10);

/** Reads a week anew. The others that were looked at stay if they are near: this one is marked without a connection. */
export const refreshClassWeek = (outletId: string, monday: string): Promise<void> =>
  cache.refresh(outletId, async () => {
    // Six days on, so the week has seven days with both ends counted.
    const sunday = addDays(monday, 6);
    const sessions = await fetchClasses(outletId, monday, sunday);
    // Read after the fetch, so that days saved while it ran are merged too. Days of the week
    // itself drop out, as the new answer replaces them. Of the others, those from 8 days back to
    // 34 days ahead stay, since both bounds are exclusive. Dates in this form sort as text the way
    // they do in time.
    const kept = Object.entries(cache.peek(outletId) ?? {})
      .filter(([day]) => day < monday || day > sunday)
      .filter(([day]) => day > utcDay(-9) && day < utcDay(35));
    const days: ClassDays = Object.fromEntries(kept);
    // Each day of the week gets a list, even an empty one, so a class that is gone from the answer
    // is gone here too. The limits above don't touch this week, however far off it is.
    for (let day = monday; day <= sunday; day = addDays(day, 1)) {
      days[day] = sessions.filter(({ date }) => date === day);
    }
    return days;
  });

const pathOf = (id: string) => `/v1/class-sessions/${encodeURIComponent(id)}`;

/**
 * The cached day keeps the former session until its week is refreshed or the days are saved anew.
 */
export const changeClass = (id: string, change: KelasSessionChange): Promise<{ session: KelasSession }> =>
  apiSend('PATCH', pathOf(id), change);
export const callOffClass = (id: string): Promise<{ session: KelasSession }> =>
  apiSend('POST', `${pathOf(id)}/call-off`, {});

/** It is held after all. */
export const callOnClass = (id: string): Promise<{ session: KelasSession }> =>
  apiSend('POST', `${pathOf(id)}/call-on`, {});

/** Only the server knows all classes that somebody has tried. */
export const mayTryClass = async (id: string, customer_id: string): Promise<boolean> =>
  (await apiFetch<{ may_try: boolean }>(`${pathOf(id)}/trial?${new URLSearchParams({ customer_id })}`))
    .may_try;

/** Another lesson for one that somebody has missed. */
export const makeUpFor = (id: string, place: NewKelasEnrolment): Promise<void> =>
  apiSend('POST', `${pathOf(id)}/enrolments`, place);
/** The place that somebody has elsewhere is in this class from now on. */
export const movePlace = (id: string, enrolmentId: string, client_event_id: string): Promise<void> =>
  apiSend('POST', `${pathOf(id)}/enrolments/${encodeURIComponent(enrolmentId)}/move`, { client_event_id });

const attention = '/v1/classes/attention';
/** What somebody has to settle about the classes of an outlet. */
export const fetchClassAttention = async (outletId: string): Promise<KelasAttentionRow[]> =>
  (
    await apiFetch<{ items: KelasAttentionRow[] }>(
      `${attention}?${new URLSearchParams({ outlet_id: outletId })}`,
    )
  ).items;
export const reviewClassMatter = (body: ReviewKelasAttention): Promise<void> =>
  apiSend('POST', `${attention}/reviewed`, body);

const templates = '/v1/class-templates';
export const fetchClassPlans = (outletId: string): Promise<{ templates: KelasTemplate[] }> =>
  apiFetch(`${templates}?${new URLSearchParams({ outlet_id: outletId })}`);
export const addClassPlan = (plan: NewKelasTemplate): Promise<KelasTemplate> =>
  apiSend('POST', templates, plan);
export const changeClassPlan = (id: string, change: KelasTemplateChange): Promise<KelasTemplate> =>
  apiSend('PATCH', `${templates}/${encodeURIComponent(id)}`, change);
/**
 * A plan is archived with a POST, and the answer is the plan itself.
 */
export const endClassPlan = (id: string): Promise<KelasTemplate> =>
  apiSend('POST', `${templates}/${encodeURIComponent(id)}/archive`, {});

/**
 * Only this one field is looked at to tell whether a value is usable as settings.
 */
const settings = createSettings<KelasSettings, KelasSettingsChange>(
  'class-settings',
  ({ print_paket_use_slip }) => typeof print_paket_use_slip === 'boolean',
  'kelas-settings',
);
export const peekClassSettings = settings.peek;
export const fetchClassSettings = settings.fetch;
export const refreshClassSettings = settings.refresh;
export const patchClassSettings = settings.patch;
