import type { Tender } from '@meradin/wire/bills/bills';

/** How a stored write was paid. Old ones may say nothing of it. */
export const tendersOf = (body: {
  payment?: Tender | undefined;
  payments?: readonly Tender[] | undefined;
}): readonly Tender[] => {
  const { payment, payments } = body;
  return payments?.length ? payments : payment ? [payment] : [];
};
