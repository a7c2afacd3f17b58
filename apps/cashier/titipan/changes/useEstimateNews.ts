import { useEffect, useEffectEvent } from 'react';
import { clockNow } from '../../api/http/serverClock';
import { peekTitipanBoard, subscribeTitipanBoard } from '../../api/titipan/board';
import { useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { pushNotification } from '../../shell/notices/notifications';
import { isOpenGoods } from '../board/goods';
import { saidNumber } from '../board/goodsWords';

/** What somebody has been told of, also if they have put it away. */
const told = new Set<string>();

/** A customer has refused a price and waits for a call, or has agreed and waits for the work. */
export function useEstimateNews(outletId: string | undefined): void {
  const t = useT();
  const tell = useEffectEvent(() => {
    for (const row of peekTitipanBoard(outletId ?? '') ?? []) {
      const { estimate } = row;
      const isYes = estimate?.is_by_customer === true && row.status === 'received';
      const isNews = isYes || estimate?.state === 'rejected';
      if (!estimate || !isNews || !isOpenGoods(row) || told.has(estimate.id)) continue;
      told.add(estimate.id);
      pushNotification({
        id: `estimate ${estimate.id}`,
        kind: 'estimate',
        createdAt: clockNow(),
        title: `${saidNumber(row)} ${row.customer_name}`,
        body: t(isYes ? 'titipanEstimate.agreedTo' : 'titipanEstimate.unagreed.rejected', {
          amount: fmtIDR(estimate.total_minor),
        }),
        action: { type: 'open_goods' },
      });
    }
  });
  useEffect(() => {
    if (!outletId) return;
    tell();
    return subscribeTitipanBoard(() => tell());
  }, [outletId]);
}
