/*
 * Shows a modal sheet with a searchable list of ledger accounts and hands the id of the pressed
 * one to its caller. The list comes from a hook that the ledger views also use, to turn an account
 * id into a name. On each render the accounts are named in the current locale and then filtered by
 * the query. The sheet doesn't close itself after a pick, so onPick has to do that as well.
 */
import { useState } from 'react';
import { fetchLedgerAccounts } from '../../api/books/books';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { SelectChip } from '../../kit/controls/SelectChip';
import { ListSearch } from '../../kit/form/ListSearch';
import { LoadFrame } from '../../kit/load/LoadFrame';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { SkeletonRows } from '../../kit/settings/SkeletonRows';
import { Text } from '../../kit/text/Text';
import { useReport } from '../load/useReport';
import { accountName, filterAccounts } from './accountNames';

/**
 * No accounts at all still counts as a filled report, so the dash in the sheet stands both for
 * that and for a search without a match.
 */
const neverEmpty = () => false;

/**
 * The id 'ledger' is also that of the loads for an account's lines; the params tell this one apart
 * from them.
 */
export const useLedgerAccounts = () =>
  useReport({ id: 'ledger', params: { accounts: true }, fetch: fetchLedgerAccounts, isEmpty: neverEmpty });

/** All accounts of the business, by code or name. */
export function AccountPickerSheet(props: {
  value: string;
  onPick: (accountId: string) => void;
  onClose: () => void;
}) {
  const t = useT();
  const locale = useLocale();
  const [query, setQuery] = useState('');
  const { data, state, refresh } = useLedgerAccounts();
  const entries = (data ?? []).map((account) => ({ ...account, name: accountName(account, locale) }));
  const found = filterAccounts(entries, query);
  return (
    <ModalSheet onClose={props.onClose} title={t('reports.books.ledger.pickAccount')} width={520}>
      <ListSearch
        value={query}
        onChange={setQuery}
        label={t('reports.books.ledger.search')}
        hint={t('reports.books.ledger.search')}
      />
      <LoadFrame
        testID="accounts"
        state={state}
        onRetry={refresh}
        skeleton={<SkeletonRows rows={6} height={44} />}
      >
        {found.length === 0 && <Text>—</Text>}
        {found.map(({ id, code, name }) => (
          <SelectChip
            key={id}
            testID="ledger-account-row"
            label={`${code}  ${name}`}
            selected={id === props.value}
            onPress={() => props.onPick(id)}
            style={{ marginTop: 8 }}
          />
        ))}
      </LoadFrame>
    </ModalSheet>
  );
}
