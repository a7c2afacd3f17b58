import type { OrderAuditEvent } from '../../api/transactions/orderAudit';
import { useT } from '../../i18n/I18nProvider';
import type { PaymentMethods } from '../../payment/usePaymentMethods';
import { AuditEvents } from './AuditEvents';
import { SectionCard } from './SectionCard';
import { UnreadLine } from './UnreadLine';
import type { OrderRead } from './useOrderRead';

/** What became of the order since, and who did or allowed it. */
export function TxAudit(props: { audit: OrderRead<OrderAuditEvent[]>; labelOf: PaymentMethods['labelOf'] }) {
  const t = useT();
  const { data, error, retry } = props.audit;
  const failed = error !== null && !data;
  if (!data?.length && !failed) return null;
  return (
    <SectionCard label={t('txdetail.audit')} count={data?.length}>
      {data && <AuditEvents events={data} labelOf={props.labelOf} />}
      {failed && <UnreadLine text={t('txdetail.audit.loadError')} onRetry={retry} />}
    </SectionCard>
  );
}
