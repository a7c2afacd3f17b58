import { useOutboxValue } from '../../api/outbox/useOutboxValue';
import { readUnsentSales } from '../../transactions/list/unsentSales';

const countUnsent = async () => (await readUnsentSales()).length;

/** How many sales only this till knows of, so that no report has them. */
export const useUnsentSales = (): number => useOutboxValue(countUnsent, 0);
