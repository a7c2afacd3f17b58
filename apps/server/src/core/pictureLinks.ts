import { timingSafeEqual } from 'node:crypto';
import Type, { type Static } from 'typebox';
import type { Call } from './call.ts';
import type { OpenCallers } from './callers.ts';

const MINUTES = 10;

const LinkQuery = Type.Object({
  until: Type.String({ maxLength: 20 }),
  key: Type.String({ maxLength: 100 }),
});

/** Of the route that such a link leads to. */
export const PICTURE_LINK = {
  who: {
    anyone: 'Pictures are fetched without a bearer. The address can’t be guessed and soon ends.',
  } satisfies OpenCallers,
  query: LinkQuery,
};

/** The address of a private picture, for whoever may see it now: it ends after a few minutes. */
export function pictureLink({ settings, hasher, now }: Call, path: string, id: string): string {
  const until = String(Date.parse(now) + MINUTES * 60_000);
  const key = encodeURIComponent(hasher.findable(`${id} ${until}`));
  return `${settings.url}${path}/${id}?until=${until}&key=${key}`;
}

export function isPictureLink({ hasher, now }: Call, id: string, query: Static<typeof LinkQuery>): boolean {
  const expected = Buffer.from(hasher.findable(`${id} ${query.until}`));
  const given = Buffer.from(query.key);
  const isOurs = given.length === expected.length && timingSafeEqual(given, expected);
  return isOurs && Number(query.until) > Date.parse(now);
}
