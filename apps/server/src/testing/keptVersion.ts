import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Callers } from '../core/callers.ts';
import type { Route } from '../core/resource.ts';
import { resources } from '../resources.ts';

/** The files of former versions. Nobody edits them: shops have them as they are. */
export const KEPT = join(import.meta.dirname, 'kept');

export type Asker = 'owner' | 'cashier' | 'kds' | 'cfd';

/** A request as the version's tills sent it, and the figures in what they got. */
export interface KeptRequest {
  method: string;
  path: string;
  body?: object;
  by: Asker;
  figures?: Record<string, number>;
}

/** What stands beside a kept data file. */
export interface KeptRequests {
  madeAt: string;
  tenant: string;
  outlet: string;
  /** The ids of who asks. */
  askers: Record<Asker, string>;
  requests: KeptRequest[];
  /** Its answer got lost, so the till sends it again after the update. */
  unanswered: { request: KeptRequest; answer: unknown };
}

export const keptVersions = (): string[] =>
  readdirSync(KEPT).flatMap((name) => /^(.+)\.db\.gz$/.exec(name)?.[1] ?? []);

export const keptRequests = (version: string): KeptRequests =>
  JSON.parse(readFileSync(join(KEPT, `${version}.requests.json`), 'utf8'));

/** Every route of a business but the stream of signals, which never ends. */
export const routesToKeep = (): Route[] =>
  resources
    .flatMap(({ routes }) => routes)
    .filter(({ reach, path }) => reach === 'business' && !path.endsWith('stream'));

export const askerOf = ({ options }: Route): Asker => {
  const { devices, ...people } = options.who as Callers & { devices?: Asker[] };
  return Object.keys(people).length > 0 ? 'owner' : devices![0]!;
};

/** The sums of all numbers of an answer, by the names of their fields; of decimal texts those of goods. */
export function figuresIn(
  answer: unknown,
  sums: Record<string, number> = {},
  name = '',
): Record<string, number> {
  if (Array.isArray(answer)) for (const each of answer) figuresIn(each, sums, name);
  else if (answer && typeof answer === 'object') {
    for (const [field, value] of Object.entries(answer)) figuresIn(value, sums, field);
  } else if (typeof answer === 'number' || /quantity/.test(name)) {
    const sum = (sums[name] ?? 0) + Number(answer);
    if (sum) sums[name] = Math.round(sum * 1000) / 1000;
  }
  return sums;
}
