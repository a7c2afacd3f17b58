import type { Classify, ClassifyAnswer, ClassifyResult } from '@meradin/wire/shift/spending';
import { apiSend } from '../http/client';

export type { ClassifyResult } from '@meradin/wire/shift/spending';

/** Says what the cash of some pay-outs was for, and answers for each of them. */
export async function classifyPayOuts(
  payOuts: readonly { id: string; seq: number }[],
  said: Pick<Classify, 'purpose' | 'reason' | 'client_event_id'>,
): Promise<ClassifyResult[]> {
  const body: Classify = {
    source: 'till_review',
    ...said,
    items: payOuts.map(({ id, seq }) => ({ till_movement_id: id, expected_seq: seq })),
  };
  const { results = [] } = await apiSend<Partial<ClassifyAnswer>>('POST', '/v1/pengeluaran/classify', body);
  return results;
}
