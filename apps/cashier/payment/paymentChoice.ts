/*
 * Converts between a tile, the cashier's choice and the fields of a tender, so that an outlet's
 * own method keeps its id and name while `method` holds the one it runs on.
 */
import type { Tender } from '@meradin/wire/bills/bills';
import type { PaymentMethodGroup } from './methodGroups';

/** What the cashier picked. An outlet's own method runs on the `method` it names. */
export interface PaymentChoice {
  method: string;
  custom?: { id: string; name: string };
}

export const choiceOfGroup = ({ custom }: PaymentMethodGroup, method: string): PaymentChoice =>
  custom ? { method: custom.rail, custom: { id: custom.id, name: custom.name } } : { method };

export const choiceOfTender = ({
  method,
  custom_method_id: id,
  custom_method_name: name,
}: Tender): PaymentChoice => (id && name ? { method, custom: { id, name } } : { method });

/**
 * An own method is matched by id alone. A built-in one skips own tiles, since both may list the
 * same method.
 */
export const groupOfChoice = (
  groups: readonly PaymentMethodGroup[],
  { method, custom }: PaymentChoice,
): PaymentMethodGroup | undefined =>
  groups.find((group) =>
    custom ? group.custom?.id === custom.id : !group.custom && group.methods.includes(method),
  );

export const paymentFields = ({
  custom,
}: PaymentChoice): Pick<Tender, 'custom_method_id' | 'custom_method_name'> =>
  custom ? { custom_method_id: custom.id, custom_method_name: custom.name } : {};
