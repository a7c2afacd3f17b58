import { useT } from '../../i18n/I18nProvider';
import { SearchBox } from '../../kit/form/SearchBox';
import { searchMenu, useSellFilter } from './sellFilter';

/** Finds what is sold by its name. */
export function SearchField(props: { iconOnly?: boolean; onPaper?: boolean }) {
  const t = useT();
  const { query } = useSellFilter();
  return <SearchBox {...props} value={query} onChange={searchMenu} label={t('till.search')} />;
}
