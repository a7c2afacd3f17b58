import { useT } from '../../i18n/I18nProvider';
import { SearchBox } from '../../kit/form/SearchBox';

/** Among so many tables nobody has to search. */
export const SEEN_AT_ONCE = 20;

/** Finds a table by its name or its guests, where there are many. */
export function BoardSearch(props: { tables: number; query: string; onChange: (query: string) => void }) {
  const t = useT();
  if (props.tables <= SEEN_AT_ONCE) return null;
  return (
    <SearchBox compact iconOnly value={props.query} onChange={props.onChange} label={t('tables.search')} />
  );
}
