/*
 * Frames a monthly statement and lets the user open the ledger of any account in it. BooksPane
 * keeps the chosen account in one state: with room for a side pane the ledger takes the place of
 * the sum, otherwise it opens in a modal sheet. AccountLedger loads that account for the same
 * days, offers its own export and can switch to another account through the picker. A switch goes
 * up through onChoose and comes back down as a new id, so the choice lives in the parent alone.
 */
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { DaysParams } from '../../api/reports/daysQuery';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Press } from '../../kit/Press';
import { Note } from '../../kit/settings/Note';
import { openDrawerSheet } from '../../shift/movements/openDrawerSheet';
import type { Column } from '../frame/columns';
import { ExportButton } from '../frame/ExportButton';
import { ReportFrame, useHasPane } from '../frame/ReportFrame';
import type { ReportId } from '../load/reportIds';
import type { ReportLoad } from '../load/useReport';
import { AccountPickerSheet, useLedgerAccounts } from './AccountPickerSheet';
import { accountName } from './accountNames';
import { LedgerDetail, ledgerColumns, ledgerRows, useLedger } from './LedgerDetail';
import { Statement, type StatementRow } from './Statement';

/** The account of goods for which no money was written down. */
const UNPAID_GOODS = '31002';

/** A statement, and beside it the ledger of the account that somebody asks about. */
export function BooksPane(props: {
  id: ReportId;
  /**
   * Without the data itself: callers turn it into rows first, so one pane serves reports of
   * different shapes.
   */
  load: Pick<ReportLoad<unknown>, 'savedAt' | 'state' | 'refresh' | 'emptyLead'>;
  tools: ReactNode;
  /** Of the ledgers. */
  days: DaysParams;
  /**
   * The same rows are drawn and exported, so screen and file can't drift apart.
   */
  rows: readonly StatementRow[];
  sum: ReactNode;
  empty: string;
  file: { period: string; name: string; outlet?: string | undefined };
  /**
   * The first two columns are taken as given; the labels from the third on become the headings of
   * the sides in the statement.
   */
  columns: readonly Column<StatementRow>[];
}) {
  const t = useT();
  const hasPane = useHasPane();
  // The id of the account whose ledger is open, or null for none.
  const [chosen, choose] = useState<string | null>(null);
  const { file } = props;
  // Exports the statement. It is left out while a ledger stands beside it, because that ledger
  // brings an export button of its own.
  const taking = (
    <ExportButton
      period={file.period}
      fileName={file.name}
      title={t(`reports.item.${props.id}`)}
      rows={props.rows}
      columns={props.columns}
      outlet={file.outlet}
    />
  );
  // This and the condition of the modal exclude each other through hasPane, so at most one ledger
  // is mounted at a time.
  const isBeside = hasPane && chosen !== null;
  const close = () => choose(null);
  // The ledger is closed before the expense form opens, so that the form doesn't come up with the
  // modal still open. The outlet of the statement goes along with it.
  const pay = () => {
    close();
    openDrawerSheet('expense', { isForGoods: true, outletId: props.days.outletId });
  };
  // The key makes React mount a new ledger for each account, so an open picker isn't carried over
  // to the next one. Pressing the chosen account in the statement again sets null and closes its
  // ledger, while the picker calls choose directly and never closes it that way.
  return (
    <>
      <ReportFrame
        id={props.id}
        load={props.load}
        tools={props.tools}
        empty={props.empty}
        sum={
          isBeside ? (
            <AccountLedger
              key={chosen}
              id={chosen}
              days={props.days}
              onChoose={choose}
              onClose={close}
              onPay={pay}
            />
          ) : (
            props.sum
          )
        }
        actions={isBeside ? undefined : taking}
      >
        {({ head }) => (
          <Statement
            rows={props.rows}
            chosen={chosen}
            onChoose={(account) => choose(account === chosen ? null : account)}
            head={head}
            sides={props.columns.slice(2).map(({ label }) => label)}
          />
        )}
      </ReportFrame>
      <ModalSheet open={!hasPane && chosen !== null} onClose={close} title={t('reports.item.ledger')}>
        {chosen && <AccountLedger key={chosen} id={chosen} days={props.days} onChoose={choose} onPay={pay} />}
      </ModalSheet>
    </>
  );
}

/** An account with its name, the way to another one, and its lines as a file. */
export function AccountLedger(props: {
  id: string;
  days: DaysParams;
  onChoose: (account: string) => void;
  /** Where nothing else leads away from it. */
  onClose?: () => void;
  /** Leads to where money is written down. */
  onPay?: () => void;
}) {
  const t = useT();
  const locale = useLocale();
  const { id, days, onChoose } = props;
  const load = useLedger(id, days);
  // Until the accounts are loaded, or if none has this id, the id itself serves as the name.
  const account = useLedgerAccounts().data?.find((each) => each.id === id);
  const [isPicking, setPicking] = useState(false);
  const name = account ? accountName(account, locale) : id;
  // The note on unpaid goods needs both that one account and an onPay to lead on to. The export
  // waits for data, since its rows are built from it; the file name carries the account and the
  // days.
  return (
    <>
      <View style={styles.head}>
        <GhostButton icon={I.ChevronD} onPress={() => setPicking(true)} style={styles.account}>
          {[id, name].join('  ')}
        </GhostButton>
        {props.onClose && (
          <Press label={t('common.close')} onPress={props.onClose} style={styles.close}>
            <I.X size={20} />
          </Press>
        )}
      </View>
      {id === UNPAID_GOODS && props.onPay && (
        <>
          <Note>{t('reports.books.unpaidGoods')}</Note>
          <GhostButton onPress={props.onPay}>{t('reports.books.unpaidGoods.pay')}</GhostButton>
        </>
      )}
      <LedgerDetail load={load} />
      {load.data && (
        <ExportButton
          period={name}
          fileName={`buku-besar-${id}-${days.from}_${days.to}`}
          title={t('reports.item.ledger')}
          rows={ledgerRows(load.data, t)}
          columns={ledgerColumns(t)}
          style={styles.export}
        />
      )}
      {isPicking && (
        <AccountPickerSheet
          value={id}
          onPick={(next) => {
            // In BooksPane another account mounts a new ledger with its picker closed. Picking the
            // account already shown changes no key, so the picker has to be closed here.
            onChoose(next);
            setPicking(false);
          }}
          onClose={() => setPicking(false)}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', justifyContent: 'space-between', marginBottom: 8 },
  account: { flexShrink: 1 },
  close: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  export: { marginTop: 16 },
});
