/*
 * Builds the gym's catalogue from a table: categories, their items and, for each item, a variant
 * at the same price. The session package is added last, because its contents refer to the id that
 * Personal Training gets while the table is written. The other gym steps find plans, classes and
 * the package in these rows, often by Indonesian name, so this step comes before them.
 */
import { categories } from '../../catalog/categories.ts';
import { addItem, type ItemRow, itemVariants } from '../../catalog/itemRows.ts';
import { withNormalPrices } from '../../catalog/soldAhead.ts';
import type { NewRow } from '../../core/store/table.ts';
import type { SampleName } from '../menuItems.ts';
import type { SampleShop } from '../sampleShop.ts';

const PERSONAL_TRAINING = 'Personal Training';
/**
 * The first entry doubles as a key: addGymCourses finds the registration item by it.
 */
export const REGISTRATION: SampleName = ['Pendaftaran Kursus', 'Course registration', '课程报名费'];

/**
 * What stands in also overrides the defaults that addAll sets, such as the kind, which is
 * otherwise a plain good.
 */
interface Offer {
  name: SampleName;
  price: number;
  also?: Partial<NewRow<ItemRow>>;
}

const work = { kind: 'service', revenue_class: 'service' } as const;

/**
 * Renaming an item in the first language breaks lookups elsewhere: members join by Bulanan and 8
 * Kali, and the past weeks sell Harian, Yoga and 10 PT. The painting course is found by its
 * monthly_due billing instead, as the first member item that has it.
 */
const OFFERS: [category: SampleName, offers: Offer[]][] = [
  [
    ['Member', 'Membership', '会员'],
    [
      {
        name: ['Bulanan', 'Monthly', '月卡'],
        price: 300_000,
        also: {
          kind: 'member',
          member: {
            duration_unit: 'months',
            duration_value: 1,
            renew_grace_days: 7,
            class_access: 'all',
            freeze_allowed: true,
            freeze_min_days: 3,
            freeze_max_days: 30,
          },
        },
      },
      {
        name: ['8 Kali', '8 visits', '8次卡'],
        price: 200_000,
        also: {
          kind: 'member',
          member: {
            duration_unit: 'months',
            duration_value: 1,
            renew_grace_days: 7,
            visits_per_cycle: 8,
          },
        },
      },
      {
        name: ['Harian', 'Day pass', '日票'],
        price: 35_000,
        also: { kind: 'member', member: { duration_unit: 'days', duration_value: 1, day_pass: true } },
      },
    ],
  ],
  [
    ['Kelas & Latihan', 'Classes and training', '课程与训练'],
    [
      { name: ['Yoga', 'Yoga', '瑜伽'], price: 75_000, also: work },
      { name: [PERSONAL_TRAINING, 'Personal training', '私教'], price: 125_000, also: work },
      { name: REGISTRATION, price: 100_000, also: { ...work, staff_mode: 'none' } },
      { name: ['Pijat Olahraga', 'Sports massage', '运动按摩'], price: 60_000, also: work },
      {
        name: ['Melukis untuk Anak', 'Painting for children', '儿童绘画'],
        price: 400_000,
        also: {
          kind: 'member',
          member: {
            billing: 'monthly_due',
            duration_unit: 'months',
            duration_value: 1,
            due_day: 10,
            late_after_days: 0,
            late_fee_minor: 25_000,
            late_fee_per: 'month',
            makeup_days: 14,
          },
        },
      },
    ],
  ],
  [
    ['Barang', 'Products', '商品'],
    [
      { name: ['Handuk Kecil', 'Small towel', '小毛巾'], price: 20_000 },
      { name: ['Air Mineral', 'Water', '矿泉水'], price: 5_000 },
    ],
  ],
];

const names = ([id, en, zh]: SampleName) => ({ 'id-ID': id, 'en-US': en, 'zh-CN': zh });

export function addGymOffers({ db }: SampleShop): void {
  const ids = new Map<string, string>();
  // The index becomes the category's place in the display order. Item ids are kept under the
  // Indonesian name, so a second item of the same name would replace the first in the map.
  const addAll = (index: number, category: SampleName, offers: readonly Offer[]) => {
    const category_id = db.insert(categories, { name_localized: names(category), display_order: index }).id;
    for (const { name, price: unit_price_minor, also } of offers) {
      const { id: item_id } = addItem(db, {
        name_localized: names(name),
        kind: 'good',
        is_sellable: true,
        category_id,
        unit_price_minor,
        apply_ppn: false,
        apply_pb1: false,
        apply_service_charge: false,
        ...also,
      });
      // The variant repeats the item's price; sales of the past weeks put its id on the order
      // line.
      db.insert(itemVariants, { item_id, unit_price_minor });
      ids.set(name[0], item_id);
    }
  };
  for (const [index, [category, offers]] of OFFERS.entries()) addAll(index + 1, category, offers);
  // This needs the id of Personal Training, so it can't move above the loop. Ten sessions would
  // cost 1,250,000 one by one; the package asks 1,000,000.
  const paket = withNormalPrices(db, {
    contents: [{ item_id: ids.get(PERSONAL_TRAINING)!, sessions: 10 }],
    valid_months: 3,
    rules: {
      use_scope: 'any_outlet',
      transfer: 'manager_pin',
      refund: 'remaining_minus_fee',
      refund_fee_bp: 1_000,
    },
  });
  const tenSessions: Offer = {
    name: ['10 PT', '10 PT sessions', '10次私教'],
    price: 1_000_000,
    also: { kind: 'paket', paket },
  };
  // The three categories of the table take places 1 to 3, so the packages come fourth.
  addAll(OFFERS.length + 1, ['Paket sesi', 'Session packages', '课程包'], [tenSessions]);
}
