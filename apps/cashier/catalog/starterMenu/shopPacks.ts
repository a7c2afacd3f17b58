/*
 * The starter list of a general shop, as plain data: names in three languages, a price, and a unit
 * where something is sold by weight. Other than in a kitchen's list, firstPick ticks all sections.
 */
import { type BusinessPack, section } from './packParts';

/**
 * The price of a '100g' item must be a multiple of 100, as 7,000 makes 70 a gram. Ticking takes it
 * as it stands here; wholePrice rounds only what is set later.
 */
export const shopPacks: readonly BusinessPack[] = [
  {
    slug: 'retail',
    vertical: 'retail',
    items: [
      ...section('Minuman', [
        ['Air Mineral 600 ml', 'Mineral Water 600 ml', '矿泉水 600毫升', 4_000],
        ['Teh Botol', 'Bottled Tea', '瓶装茶', 5_000],
        ['Kopi Sachet', 'Instant Coffee', '速溶咖啡', 2_000],
        ['Susu UHT 250 ml', 'UHT Milk 250 ml', '纯牛奶 250毫升', 7_000],
      ]),
      ...section('Sembako', [
        ['Beras 5 kg', 'Rice 5 kg', '大米 5公斤', 75_000],
        ['Minyak Goreng 1 L', 'Cooking Oil 1 L', '食用油 1升', 18_000],
        ['Gula Pasir 1 kg', 'Sugar 1 kg', '白糖 1公斤', 18_000],
        ['Telur', 'Eggs', '鸡蛋', 28_000, { unit: 'kg' }],
        ['Tepung Terigu 1 kg', 'Flour 1 kg', '面粉 1公斤', 13_000],
      ]),
      ...section('Makanan', [
        ['Mi Instan', 'Instant Noodles', '方便面', 3_500],
        ['Roti Tawar', 'White Bread', '白吐司', 16_000],
        ['Biskuit', 'Biscuits', '饼干', 9_000],
        ['Keripik Kiloan', 'Loose Crisps', '散装薯片', 7_000, { unit: '100g' }],
      ]),
      ...section('Rumah Tangga', [
        ['Sabun Mandi', 'Soap', '香皂', 5_000],
        ['Sampo Sachet', 'Shampoo Sachet', '袋装洗发水', 1_000],
        ['Deterjen 800 g', 'Detergent 800 g', '洗衣粉 800克', 22_000],
        ['Pasta Gigi', 'Toothpaste', '牙膏', 12_000],
        ['Tisu', 'Tissues', '纸巾', 10_000],
      ]),
    ],
  },
];
