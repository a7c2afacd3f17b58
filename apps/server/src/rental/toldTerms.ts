import { rentalPrice } from '@meradin/domain/rental/price/rentalPrice';
import { rentalSessionInput } from '@meradin/domain/rental/session/sessionInput';
import type { RentalSnapshot, RentalTerms } from '@meradin/domain/rental/types';
import { Amount, Nullable } from '@meradin/wire/fields';
import type { NewRentalSession } from '@meradin/wire/rental/rentalSessions';
import Type, { type TSchema } from 'typebox';
import { Check } from 'typebox/value';

export interface AgreedTerms {
  terms: RentalTerms;
  snapshot: RentalSnapshot;
}

const maybe = (schema: TSchema) => Type.Optional(Nullable(schema));
const Text = Type.String({ maxLength: 500 });
const Minute = Type.Integer({ minimum: -1_440, maximum: 366 * 1_440 });
const BasisPoints = Type.Integer({ minimum: 0, maximum: 100_000 });

/** What reaches bills and boards from a session's terms. An older till may leave some of it out. */
const Told = Type.Object({
  terms: Type.Object({
    packageName: maybe(Text),
    package: maybe(
      Type.Object({
        price: Amount,
        durationMin: Minute,
        salesStartMin: maybe(Minute),
        salesEndMin: maybe(Minute),
        items: maybe(Type.Array(Type.Object({ key: Text, normalAmount: Amount, taxBp: BasisPoints }))),
      }),
    ),
    packageItems: Type.Array(Type.Object({ key: Text, itemId: Text, itemVariantId: Text })),
    minSpend: maybe(Type.Object({ amount: Amount })),
    openTableChargePerHour: maybe(Amount),
    maxPauseMinutes: maybe(Minute),
    warningMinutes: maybe(Minute),
  }),
  snapshot: Type.Object({
    kelasId: maybe(Text),
    utcOffsetMin: maybe(Minute),
    dayCutoffMin: maybe(Minute),
    windows: Type.Array(
      Type.Object({
        name: Text,
        startMin: Minute,
        endMin: Minute,
        pricePerHour: Amount,
        memberPricePerHour: maybe(Amount),
      }),
    ),
    holidays: maybe(Type.Array(Text)),
    pajakHiburanBp: maybe(BasisPoints),
    serviceChargeBp: maybe(BasisPoints),
    rules: maybe(
      Type.Object({
        roundingMinutes: maybe(Minute),
        minimumMinutes: maybe(Minute),
        graceMinutes: maybe(Minute),
      }),
    ),
  }),
});

type Wanted = Partial<Pick<NewRentalSession, 'terms' | 'snapshot'>> & Pick<NewRentalSession, 'mode'>;

/** Those that a till without a connection has sent, if the price rules can read them. */
export function toldTerms({ terms, snapshot, mode }: Wanted, startedAt: number): AgreedTerms | null {
  if (!Check(Told, { terms, snapshot })) return null;
  const told = { terms, snapshot } as unknown as AgreedTerms;
  try {
    const record = { ...told, startedAt, mode, events: [] };
    if (mode !== 'open_table') rentalPrice(rentalSessionInput(record, startedAt, true));
    return told;
  } catch {
    return null;
  }
}
