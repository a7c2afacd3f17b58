/*
 * Lists the people who serve at one outlet, highest first, by commission or else by sales. Two
 * requests feed it: the totals of the chosen days, which decide whether there is a card at all,
 * and the balances still to be paid, which only add to the second line of a row.
 */
import type { StaffSummaryReport } from '@meradin/wire/service/staffSums';
import { fetchStaffSummaryTotals } from '../../api/service/commission';
import { fetchPayoutBalances, type PayoutBalances } from '../../api/service/staffPayouts';
import { useT } from '../../i18n/I18nProvider';
import { fmtNum } from '../../kit/format/money';
import { useReport } from '../../reports/load/useReport';
import { useCan } from '../../session/permissions/useCan';
import { CardRow } from './CardRow';
import { MissedCard } from './MissedCard';
import { RowsCard } from './RowsCard';
import type { CardSource } from './useCard';

interface ServicePeopleCardProps {
  source: CardSource;
  /** Whoever serves belongs to one outlet. */
  outletId: string;
  /** Its name, beside figures of all the others. */
  at: string | undefined;
  onOpen: () => void;
}

/** What everybody who serves has earned, or sold where nobody has a commission. */
export function ServicePeopleCard({ source, outletId, at, onOpen }: ServicePeopleCardProps) {
  const t = useT();
  const title = [t('reports.petugas.staff'), at].filter(Boolean).join(', ');
  const { from, to } = source.params;
  const load = useReport<StaffSummaryReport>({
    id: 'petugas',
    // The report itself has every line, and a copy of its own.
    params: { from, to, outletId, isBrief: true },
    fetch: () => fetchStaffSummaryTotals(outletId, from, to),
    isEmpty: ({ people }) => people.length === 0,
    follows: source.follows,
  });
  const maySeeOwed = useCan('service.commission.pay');
  // Both requests go by the id 'petugas' and differ in their params alone, isBrief there and
  // isOwed here.
  const { data: balances } = useReport<PayoutBalances>({
    id: 'petugas',
    params: { outletId, isOwed: maySeeOwed },
    isEmpty: () => false,
    // A hook can't be skipped, so without the permission the fetch answers with an empty list
    // itself and the server isn't asked.
    fetch: async () => (maySeeOwed ? fetchPayoutBalances(outletId) : { people: [], drawer_minor: null }),
    follows: source.follows,
  });
  const { data } = load;
  if (!data) return <MissedCard title={title} load={load} />;
  if (data.people.length === 0) return null;
  const hasCommission = data.commission.shown && data.commission.configured;
  // A person without a commission in the answer counts as 0, which keeps NaN out of the sorting.
  const earned = ({ commission = 0, sales_minor }: (typeof data.people)[number]) =>
    hasCommission ? commission : sales_minor;
  const moreOf = ({ id, services }: (typeof data.people)[number]) => {
    // Until the balances are there, or for somebody not among them, 0 is owed and only the
    // services are told. The balance is asked without days, so it needn't match the commission of
    // the row. An owed of -5000 is told as 5.000 overpaid.
    const owed = balances?.people.find((one) => one.service_staff_id === id)?.owed_minor ?? 0;
    const served = t('dasbor.servicesTpl', { n: services });
    if (!hasCommission || owed === 0) return served;
    return `${served} · ${t(owed > 0 ? 'dasbor.owedTpl' : 'dasbor.overpaidTpl', { amount: fmtNum(Math.abs(owed)) })}`;
  };
  // Sorted on a copy, because sort works in place and the list belongs to the loaded report.
  return (
    <RowsCard
      testID="dasbor-service-people"
      title={title}
      unit={t(hasCommission ? 'reports.petugas.komisi' : 'reports.petugas.sales')}
      onOpen={onOpen}
    >
      {[...data.people]
        .sort((a, b) => earned(b) - earned(a))
        .map((person, index) => (
          <CardRow
            key={person.id}
            name={person.name}
            more={moreOf(person)}
            value={fmtNum(earned(person))}
            isFirst={index === 0}
          />
        ))}
    </RowsCard>
  );
}
