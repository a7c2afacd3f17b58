/*
 * Holds the texts against the program's own source, which is read as plain text and searched with
 * regular expressions. Keys asked for must have a text, and texts must be asked for somewhere,
 * including keys put together at run time from a beginning or an ending. The Indonesian dictionary
 * is the measure: the other languages are compared with it for empty texts and lost placeholders.
 * Sources and dictionaries are read once at the top and shared by the tests, so the languages must
 * be loaded before anything else runs.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join, relative } from 'node:path';
import { MATRIX } from '@meradin/domain/access/matrix';
import { WAYS_TO_PAY } from '@meradin/domain/money/waysToPay';
import { expect, test } from 'vitest';
import { filesLoadedWith } from '../../../scripts/imports.mjs';
import { reportPanes } from '../screens/reportPanes';
import { dictionary as firstIndonesian } from './dictionary.first.id';
import { SHOP_WORDING } from './shopKey';
import { dictionaries, ensureLangLoaded, translate } from './translate';

// The next line reads the store just once, so both languages must have arrived by then.
await Promise.all([ensureLangLoaded('EN'), ensureLangLoaded('中')]);
const { ID: indonesian = {}, EN: english = {}, 中: chinese = {} } = dictionaries.get();

/** Prefixes of keys that are put together at run time, where no `prefix.${code}` shows it. */
const BUILT_FROM: readonly string[] = ['preorder.newDate.err.', 'rental.cfg.error.reason.'];

/**
 * Group one is a single-quoted string, group two a template, which may run over several lines;
 * double quotes are left to `usedIn`.
 */
const LITERAL = /'([^'\n]*)'|`([^`]*)`/g;
/** "tax.code." of `tax.code.${code}`: all keys that begin with it may be asked for. */
const PREFIX = /^[a-zA-Z]\w*\.([\w-]+\.)*(?=\$\{|$)/;
/**
 * At least two parts joined by dots: `common.save` fits, while `save` and anything with `${` in it
 * don't.
 */
const KEY = /^[a-zA-Z]\w*(\.[\w-]+)+$/;

/**
 * Were `texts` read too, each key would count as used merely because its own table names it.
 */
const notTheProgram = /\b(node_modules|dist|e2e|bench|gallery|texts)\/|\.test\.tsx?$/;
const sources = ['..', '../../../packages/domain/src']
  .map((folder) => join(import.meta.dirname, folder))
  .flatMap((folder) =>
    readdirSync(folder, { recursive: true, encoding: 'utf8' }).map((path) => join(folder, path)),
  )
  .filter((path) => /\.tsx?$/.test(path) && !notTheProgram.test(path.replaceAll('\\', '/')))
  .map((path) => ({ path, text: readFileSync(path, 'utf8') }));

const literalsOf = (code: string) =>
  [...code.matchAll(LITERAL)].map(([, plain, template]) => plain ?? template ?? '');

/** What stands in the first argument of each call of a translation function, in `titleKey` and in a table's `label`. */
function keysAskedFor(code: string): string[] {
  const asked = [...code.matchAll(/\b(?:\w*Key|label): ('[^']+')/g)].flatMap(([, key]) => literalsOf(key!));
  // Only the first argument counts, and it may hold calls of its own. In `t(pick(a, b) ? 'x.y' :
  // 'x.z', { n })` the comma inside `pick` stands at depth 1 and is passed over; the scan ends at
  // the comma before `{ n }`, and both keys are taken.
  for (const { index, 0: call } of code.matchAll(/\b(?:t|translate)\(/g)) {
    const from = index + call.length;
    let depth = 0;
    let end = from;
    while (end < code.length && !(depth === 0 && /[,)]/.test(code[end]!))) {
      if (code[end] === '(') depth++;
      if (code[end] === ')') depth--;
      end++;
    }
    asked.push(...literalsOf(code.slice(from, end)));
  }
  // Drops templates and plain words that were picked up on the way.
  return asked.filter((key) => KEY.test(key));
}

test('every key that is asked for has a text', () => {
  const missing = sources.flatMap(({ path, text }) =>
    keysAskedFor(text)
      .filter((key) => !(key in indonesian))
      .map((key) => `${path}: ${key}`),
  );
  // Comparing the whole list with an empty one makes a failure print each path and key.
  expect(missing).toEqual([]);
});

test('what begins like a text is one, or a right', () => {
  const beginnings = new Set(
    Object.keys(indonesian).flatMap((key) => {
      // A key of four parts gives two beginnings: `qrTables.pin.errors.pinLength` yields
      // `qrTables.pin` and `qrTables.pin.errors`. A key of two parts gives none.
      const parts = key.split('.');
      return parts.slice(2).map((_, at) => parts.slice(0, at + 2).join('.'));
    }),
  );
  const isKnown = (name: string) => name in indonesian || name in MATRIX || beginnings.has(name);
  // Catches a mistyped key that never stands directly in a call: `rental.pin.errReson` begins like
  // a text but is none. Names in `MATRIX` have the same dotted shape and must be let through.
  const missing = sources.flatMap(({ path, text }) =>
    literalsOf(text)
      .filter((name) => KEY.test(name) && beginnings.has(name.split('.').slice(0, 2).join('.')))
      .filter((name) => !isKnown(name))
      .map((name) => `${path}: ${name}`),
  );
  expect(missing).toEqual([]);
});

// These keys are joined from codes at run time, so a search for literals can't find a missing one;
// the tables of codes are walked instead.
test('each way to pay and each report has its name', () => {
  const names = [
    ...Object.keys(WAYS_TO_PAY).map((method) => `paymentMethod.${method}`),
    ...reportPanes.flatMap(({ id }) => [`reports.item.${id}`, `reports.ask.${id}`]),
  ];
  expect(names.filter((name) => !(name in indonesian))).toEqual([]);
});

/** Whether a key, or the beginning of one that is put together at run time, stands anywhere in these files. */
function usedIn(files: typeof sources, builtFrom: readonly string[] = []): (key: string) => boolean {
  const literals = files
    .filter(({ path }) => !path.endsWith('shopKey.ts'))
    .flatMap(({ text }) => literalsOf(text));
  // A template hides the texts within it.
  const quoted = files.flatMap(({ text }) => [...text.matchAll(/["']([\w.-]+)["']/g)].map(([, key]) => key!));
  const used = new Set([...literals, ...quoted]);
  // A template such as `tax.code.${code}` leaves the prefix `tax.code.`, which then covers every
  // key beginning with it.
  const prefixes = new Set([...builtFrom, ...literals.flatMap((literal) => PREFIX.exec(literal)?.[0] ?? [])]);
  // `shopKey` appends the endings at run time, so `till.searchJasa` counts as used once
  // `till.search` is.
  return (key) =>
    used.has(key) ||
    used.has(key.replace(/(Retail|Jasa)$/, '')) ||
    [...prefixes].some((prefix) => key.startsWith(prefix));
}

test('every text is used', () => {
  // Tables of settings name what their texts begin with.
  const tables = sources.flatMap(({ text }) => [...text.matchAll(/\bprefix="([\w.]+)"/g)]);
  const isUsed = usedIn(sources, [...BUILT_FROM, ...tables.map(([, prefix]) => `${prefix}.`)]);
  /** ".hint" of `${way}.hint` */
  const endings = sources
    .flatMap(({ text }) => literalsOf(text))
    .flatMap((literal) => /^\$\{\w+\}(\.[\w.]+)$/.exec(literal)?.[1] ?? []);
  const isEnded = (key: string) => endings.some((ending) => key.endsWith(ending));
  expect(Object.keys(indonesian).filter((key) => !isUsed(key) && !isEnded(key))).toEqual([]);
});

test('what the first download may say has its texts with it, in an area of its own such as `gate.first.id.ts`', () => {
  const root = join(import.meta.dirname, '../../..');
  const loaded = filesLoadedWith(root, 'apps/cashier/index.ts');
  // It names the refusals of every subject, whose screens bring the texts for them.
  loaded.delete('apps/cashier/api/http/translateApiError.ts');
  // Paths must have the same form as those in `loaded`. If none matched, no key would count as
  // used and the test would pass without checking anything.
  const isUsed = usedIn(sources.filter(({ path }) => loaded.has(relative(root, path).replaceAll('\\', '/'))));
  const late = Object.keys(indonesian).filter((key) => isUsed(key) && !(key in firstIndonesian));
  expect(late).toEqual([]);
});

test('no text is empty, and none loses a value on the way to another language', () => {
  // Takes `{n` from both `{n}` and `{n:item|items}`, so a language with a form for one still
  // matches one without. Repeats and order don't matter, and a text without placeholders gives an
  // empty string.
  const placeholders = (text = '') => [...new Set(text.match(/\{\w+(?=[:}])/g))].sort().join();
  const faulty = Object.keys(indonesian).filter((key) =>
    [english, chinese].some(
      (other) => !other[key]?.trim() || placeholders(other[key]) !== placeholders(indonesian[key]),
    ),
  );
  expect(faulty).toEqual([]);
  expect(Object.keys(indonesian).filter((key) => !indonesian[key]?.trim())).toEqual([]);
});

test('no key stands in two files, of which nobody could say which one shows', () => {
  const folder = join(import.meta.dirname, 'texts');
  const files = readdirSync(folder, { recursive: true, encoding: 'utf8' });
  // Read from the files, as merging the areas into one object would let the later text silently
  // replace the earlier one.
  const keys = files
    .filter((name) => name.endsWith('.id.ts'))
    .flatMap((name) => [...readFileSync(join(folder, name), 'utf8').matchAll(/^ {2}'(.+?)':/gm)])
    .map(([, key]) => key!);
  // Guards the pattern, which expects keys indented by two spaces: if it stopped matching, an
  // empty list would hold no duplicates and the test would pass.
  expect(keys.length).toBeGreaterThan(5_000);
  expect(keys.filter((key, at) => keys.indexOf(key) !== at)).toEqual([]);
});

test('one thing is counted in another form than many', () => {
  // The form for one goes by the exact text `1`, so number and string agree, while `1.000`, a
  // thousand already formatted, counts as many.
  const sizes = (n: number | string) => translate('stock.sizesUncountedTpl', 'EN', { n });
  expect([1, '1', 0, 2, '1.000'].map(sizes)).toEqual([
    ...['1 size not counted yet', '1 size not counted yet', '0 sizes not counted yet'],
    ...['2 sizes not counted yet', '1.000 sizes not counted yet'],
  ]);
});

test('texts that differ for shops and services have all their variants', () => {
  // Follows the rule of `shopKey`: `till.search` needs `till.searchRetail` and `till.searchJasa`
  // beside it, while `orderType.retail` needs only `orderType.retailJasa`.
  const wanted = Object.entries(SHOP_WORDING).flatMap(([key, { jasa, retail = true }]) => [
    key,
    ...(retail ? [`${key}Retail`] : []),
    ...(jasa ? [`${key}Jasa`] : []),
  ]);
  expect(wanted.filter((key) => !(key in indonesian))).toEqual([]);
});
