import { Id, Nullable, Time } from '@meradin/wire/fields';
import {
  RentalCategory,
  RentalConfig,
  RentalHoliday,
  RentalKelas,
  RentalKuotaProduct,
  RentalPackage,
  RentalUnit,
  SavedRentalSetupDraft,
} from '@meradin/wire/rental/rentalConfig';
import Type from 'typebox';
import { table } from '../core/store/table.ts';

// What was once in the configuration stays: sessions and packages sold name it.
const archived_at = Nullable(Time);

export const rentalCategories = table(
  'rental_categories',
  Type.Object({
    ...RentalCategory.properties,
    archived_at,
    /** Nobody chose its own tax rule: it kept that of the business when this one changed. */
    keeps_tax_rule: Type.Optional(Type.Boolean()),
  }),
  {
    steps: {
      // It stood there from the setup while nothing asked: nobody has chosen to be asked at each start.
      'bills without a question': `UPDATE rental_categories SET no_bill_mode = 'auto' WHERE no_bill_mode = 'ask'`,
    },
  },
);
export const rentalKelas = table('rental_kelas', Type.Object({ ...RentalKelas.properties, archived_at }));
export const rentalPackages = table(
  'rental_packages',
  Type.Object({ ...RentalPackage.properties, archived_at }),
  { remembers: 'promises' },
);
export const rentalKuotaProducts = table(
  'rental_kuota_products',
  Type.Object({ ...RentalKuotaProduct.properties, archived_at }),
);
export const rentalHolidays = table(
  'rental_holidays',
  Type.Object({ ...RentalHoliday.properties, archived_at }),
);

const { kelas_id, image_key } = RentalUnit.properties;
/** Which floor tables are rented by the hour. The id is the table's, which also has the code and whether it is broken. */
export const rentalUnits = table('rental_units', Type.Object({ id: Id, kelas_id, image_key }));

const { hours, hours_set_at, settings, tax } = RentalConfig.properties.outlets.items.properties;
/** What only rentals need to know of an outlet, by its id. */
export const rentalOutlets = table(
  'rental_outlets',
  Type.Object({ id: Id, hours, hours_set_at, settings, tax }),
  { remembers: 'promises' },
);

/** One row for the business, whose id it has. */
export const rentalFeatures = table('rental_features', Type.Object({ id: Id, enabled: Type.Boolean() }));

/** What a setup wizard has so far, by outlet. */
export const rentalSetupDrafts = table(
  'rental_setup_drafts',
  Type.Object({ id: Id, ...SavedRentalSetupDraft.properties }),
);
