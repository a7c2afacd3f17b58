/*
 * Turns accounts from the books into names and rows for a statement, and narrows a list of
 * accounts by what is typed.
 */
import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import type { BooksAccount, BooksLine } from '@meradin/wire/books/books';
import type { StatementRow } from './Statement';

export const accountName = (
  { name_localized, code }: Pick<BooksAccount, 'name_localized' | 'code'>,
  locale: string,
): string => pickLocalized(name_localized, locale, code);

/** By a part of the code or the name, however it is typed. */
export function filterAccounts<Entry extends { code: string; name: string }>(
  entries: readonly Entry[],
  query: string,
): readonly Entry[] {
  // Code and name are searched as one text, so "11001 kas" finds "11001 Kas di laci". A blank
  // query returns the very same array, not a copy.
  const wanted = query.trim().toLowerCase();
  if (wanted === '') return entries;
  return entries.filter(({ code, name }) => `${code} ${name}`.toLowerCase().includes(wanted));
}

/**
 * One amount each, for statements with a single money column.
 */
export const accountRows = (lines: readonly BooksLine[], locale: string): StatementRow[] =>
  lines.map((line) => ({
    key: line.account_id,
    kind: 'account',
    code: line.code,
    name: accountName(line, locale),
    amounts: [line.amount],
  }));
