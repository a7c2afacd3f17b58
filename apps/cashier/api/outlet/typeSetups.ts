import { businessTypeBySlug } from '@meradin/domain/outlet/businessType';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { TypeSetup, TypeSetups, WorkerTerms } from '@meradin/wire/outlet/typeSetups';
import { useSyncExternalStore } from 'react';
import { createFileCache } from '../cache/fileCache';
import { apiUrl, isApiConfigured } from '../http/serverAddress';
import { DEFAULT_API_TIMEOUT_MS, fetchWithTimeout } from '../http/timeLimits';

const isTypeSetups = (value: unknown): value is TypeSetups =>
  Array.isArray((value as TypeSetups | null)?.types);

const cache = createFileCache<TypeSetups>({
  name: 'type-setups',
  field: 'setups',
  isPayload: isTypeSetups,
});

export const loadTypeSetups = cache.load;
export const subscribeTypeSetups = cache.subscribe;
export const refreshTypeSetups = () => cache.refresh(readTypeSetups);

/** The same for every business, so that the sign-up can read them before there is one. */
async function readTypeSetups(): Promise<TypeSetups> {
  if (!isApiConfigured()) throw new Error('no server address is set');
  const answer = await fetchWithTimeout(`${apiUrl()}/v1/type-setups`, {}, DEFAULT_API_TIMEOUT_MS);
  if (!answer.ok) throw new Error(`type-setups ${answer.status}`);
  const setups: TypeSetups = await answer.json();
  if (!isTypeSetups(setups)) throw new Error('type-setups: a stranger’s answer');
  return setups;
}

/** Redraws when they are known, for what is read with the functions below. */
export const useTypeSetups = () => useSyncExternalStore(cache.subscribe, cache.peek);

type Slug = string | null | undefined;

/** What belongs to a type of business; undefined for an owner's own word, and until the server has told. */
export const typeSetupOf = (slug: Slug): TypeSetup | undefined =>
  cache.peek()?.types.find((type) => type.slug === slug);

/** Whether its guests give tips; with an owner's own word they may. */
export const typeTips = (slug: Slug): boolean => typeSetupOf(slug)?.tips ?? true;

/** Whether its receipts name who served, also where only one person does. */
export const typeReceiptStaffRole = (slug: Slug): boolean => typeSetupOf(slug)?.receipt_role ?? true;

/** What stands for its work where nobody is named. */
export const typeLineIcon = (slug: Slug): TypeSetup['line_icon'] => typeSetupOf(slug)?.line_icon ?? null;

/** Its own words for texts of the till, by key and language. */
export const typeCopy = (slug: Slug): TypeSetup['copy'] => typeSetupOf(slug)?.copy;

export interface ProposedHours {
  openFrom: string;
  openTo: string;
  allDay: boolean;
}

/** When a place of this type is usually open. */
export function typeSetupHours(slug: Slug): ProposedHours | null {
  const known = businessTypeBySlug(slug);
  const hours = known && cache.peek()?.opening_hours[known.slug];
  if (!hours) return null;
  return 'all_day' in hours
    ? { openFrom: '08:00', openTo: '22:00', allDay: true }
    : { openFrom: hours.open, openTo: hours.close, allDay: false };
}

/** Where the type has no words of its own. */
const STAFF: WorkerTerms = {
  noun: { 'id-ID': 'petugas', 'en-US': 'staff member', 'zh-CN': '服务人员' },
  roles: [
    { 'id-ID': 'Petugas', 'en-US': 'Staff member', 'zh-CN': '服务人员' },
    { 'id-ID': 'Asisten', 'en-US': 'Assistant', 'zh-CN': '助理' },
  ],
};

/** What the people who serve customers are called there, such as "kapster". */
export const workerTermsOf = (outlet: Pick<Outlet, 'worker_terms'> | null | undefined): WorkerTerms =>
  outlet?.worker_terms ?? STAFF;

type ByLocale = Record<string, string>;
const labelIn = (locale: string) => (label: ByLocale) => label[locale] ?? label['id-ID'] ?? '';

/** One of them, in the language of a locale such as "id-ID". */
export const workerNoun = (terms: WorkerTerms, locale: string): string => labelIn(locale)(terms.noun);

/** What they can be, to choose from. */
export const rolePresets = (terms: WorkerTerms, locale: string): string[] => terms.roles.map(labelIn(locale));

const plain = (label: string) => label.trim().replace(/\s+/g, ' ').toLowerCase();

/** Which of the presets a typed role is, in whichever language; -1 for an own word. */
export const presetIndexOf = (label: string, terms: WorkerTerms): number =>
  terms.roles.findIndex((role) => Object.values(role).some((text) => plain(text) === plain(label)));
