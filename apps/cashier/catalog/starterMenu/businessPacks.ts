import { BUSINESS_TYPES, type BusinessType, businessTypeBySlug } from '@meradin/domain/outlet/businessType';
import type { Vertical } from '@meradin/domain/outlet/vertical';
import { foodPacks } from './foodPacks';
import type { BusinessPack } from './packParts';
import { servicePacks } from './servicePacks';
import { shopPacks } from './shopPacks';

export const BUSINESS_PACKS: readonly BusinessPack[] = [...foodPacks, ...shopPacks, ...servicePacks];

/** What such a business may sell: its own list first, then those of its neighbours. */
export function packsFor(type: string | undefined, vertical: Vertical): readonly BusinessPack[] {
  const known = businessTypeBySlug(type);
  const near = ({ group }: BusinessType) => (group === known?.group ? 0 : 1);
  const neighbours = BUSINESS_TYPES.filter((each) => each.vertical === vertical).sort(
    (one, other) => near(one) - near(other),
  );
  const slugs = new Set([known?.pack, ...neighbours.map(({ pack }) => pack)]);
  return [...slugs].flatMap((slug) =>
    BUSINESS_PACKS.filter((pack) => pack.slug === slug && pack.vertical === vertical),
  );
}

export const SECTION_NAMES: Record<string, readonly [en: string, zh: string]> = {
  Kopi: ['Coffee', '咖啡'],
  'Non-Kopi': ['Other drinks', '其他饮品'],
  Makanan: ['Food', '餐食'],
  Minuman: ['Drinks', '饮料'],
  Kuah: ['Soups', '汤类'],
  Kue: ['Cakes', '蛋糕'],
  Lauk: ['Side dishes', '配菜'],
  'Nasi & Mie': ['Rice & noodles', '米饭和面'],
  Roti: ['Bread', '面包'],
  'Rumah Tangga': ['Household', '日用品'],
  Sembako: ['Staples', '粮油'],
  Layanan: ['Services', '服务'],
  Kiloan: ['By weight', '按公斤'],
  Satuan: ['By the piece', '按件'],
  Rambut: ['Hair', '头发'],
  'Wajah & Kuku': ['Face & nails', '面部和美甲'],
  Servis: ['Repairs', '维修'],
  Ayam: ['Chicken', '鸡肉'],
  Bakso: ['Meatballs', '肉丸'],
  'Es Teh': ['Iced tea', '冰茶'],
  Mi: ['Noodles', '面'],
  'Mi Instan': ['Instant noodles', '方便面'],
  Nasi: ['Rice', '米饭'],
  'Paket Sesi': ['Session packages', '次卡'],
  Tambahan: ['Extras', '加料'],
};
