/*
 * Shows the ledger of one account as a full table for a chosen span of days, starting with a fixed
 * account. The picker changes the account id, which changes both the load and the name shown. Each
 * line gets its place and its effect on the balance before it reaches the table. Opening balance,
 * period totals and closing balance stand in the sum above and not as rows.
 */
import type { Ledger, LedgerLine } from '@meradin/wire/books/books';
import { useState } from 'react';
import { fetchLedger } from '../../api/books/books';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import type { Column } from '../frame/columns';
import { ReportSum } from '../frame/ReportSum';
import { TablePane } from '../frame/TablePane';
import { useDaysReport } from '../frame/useDaysReport';
import { AccountPickerSheet, useLedgerAccounts } from './AccountPickerSheet';
import { accountName } from './accountNames';
import { ledgerColumns, ledgerSourceLabel } from './LedgerDetail';

/** The drawer, which everybody knows. */
const FIRST = '11001';
/**
 * An account that has a balance but didn't move in these days is still shown, for the sake of its
 * sum.
 */
const isEmpty = ({ lines, opening_balance }: Ledger) => lines.length === 0 && opening_balance === 0;

/**
 * The place serves as the row key, because nothing else in a line is sure to be unique. The change
 * isn't in the report and is worked out below.
 */
type Line = LedgerLine & { at: number; change: number };

/**
 * Passed as the figure for phones, so that one signed amount can stand for debit and credit there.
 */
const changeColumn: Column<Line> = {
  label: 'reports.books.ledger.col.change',
  kind: 'money',
  of: ({ change }) => change,
};

/** Every change of one account. */
export function LedgerPane() {
  const t = useT();
  const locale = useLocale();
  const [accountId, setAccount] = useState(FIRST);
  const [isPicking, setPicking] = useState(false);
  // The account goes in through more as well as through the fetch, so that the load is tied to the
  // account it was made for.
  const { load, tools, file } = useDaysReport({
    id: 'ledger',
    more: { accountId },
    fetch: (params) => fetchLedger(accountId, params),
    isEmpty,
  });
  // The id stands in for the name while the accounts are loading, or if none of them matches.
  const account = useLedgerAccounts().data?.find(({ id }) => id === accountId);
  const name = account ? accountName(account, locale) : accountId;
  const { data } = load;
  // Each change is the balance after the line less the one before it; the first line is measured
  // from the opening balance. Opening at 100 with balances 150 and 120 gives 50 and -30. Working
  // from balances needs no rule on whether debit or credit raises the account, but it does need
  // the lines in the order in which the balances run.
  const lines = (data?.lines ?? []).map((line, at, all) => ({
    ...line,
    at,
    change: line.running_balance - (all[at - 1]?.running_balance ?? data?.opening_balance ?? 0),
  }));
  // The account id is put before the days of the file, so that exports of two accounts over the
  // same days can be told apart. The note of a row is its description, or the source where there
  // is none.
  return (
    <>
      <TablePane<Line>
        id="ledger"
        load={load}
        tools={
          <>
            {tools}
            <GhostButton icon={I.ChevronD} onPress={() => setPicking(true)}>
              {[accountId, name].join('  ')}
            </GhostButton>
          </>
        }
        file={{ ...file, days: `${accountId}-${file.days}` }}
        empty={t('reports.books.ledger.none', { account: name })}
        rows={lines}
        columns={ledgerColumns(t)}
        phoneFigure={changeColumn}
        keyOf={({ at }) => String(at)}
        noteOf={({ description, source_type }) => description || ledgerSourceLabel(source_type, t)}
        sum={
          data && (
            <ReportSum
              label={name}
              term="ledger"
              value={data.closing_balance}
              lines={[
                { label: t('reports.books.ledger.openingBalance'), value: data.opening_balance },
                { label: t('reports.books.col.debit'), value: data.period_debit },
                { label: t('reports.books.col.credit'), value: data.period_credit },
              ]}
            />
          )
        }
      />
      {isPicking && (
        <AccountPickerSheet
          value={accountId}
          onPick={(id) => {
            // Nothing is mounted anew here, so the chosen days stay as they are and the picker has
            // to be closed by hand.
            setAccount(id);
            setPicking(false);
          }}
          onClose={() => setPicking(false)}
        />
      )}
    </>
  );
}
