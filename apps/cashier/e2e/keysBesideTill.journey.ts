/*
 * Leads a phone to number pads away from the till's own sale and has keysJourney check at each
 * stop that the digits and the buttons named in `beside` can be pressed without scrolling. The
 * places of one call share a page and a server and run in the order in which they are written. A
 * list in `by` starts again from home, while a function goes on from wherever the place before it
 * ended. Several functions rely on that, so moving or removing an entry can break the one after
 * it.
 */
import { sizes } from './harness';
import { goHome, keysJourney, leave, press, SHIFT } from './lowPhone';
import { button, comeIn, enterPin, signIn, startWork } from './startWork';

const SETTINGS = ['Lainnya', /^Pengaturan/];
const STOCK = ['Lainnya', /^Stok/];

keysJourney('of the stock', (page, server) => comeIn(page, server, 'Hendra Wijaya'), {
  'stock/count/CountPad.tsx': {
    by: [...STOCK, 'Opname', /^Semua barang/, /^Croissant Mentega/],
    beside: ['Lewati'],
  },
  'stock/receive/ReceivePad.tsx': {
    by: [...STOCK, 'Terima barang', /^Susu UHT/, '2'],
    beside: ['Selesai'],
  },
  'stock/deliveries/CorrectDelivery.tsx': {
    // Goes on from ReceivePad, where 2 of Susu UHT are still typed, so that entry has to stay
    // right before this one. The receipt is finished first, then looked up from home under 'Barang
    // masuk'. ReturnGoods in turn presses on from the delivery opened here.
    by: async (page) => {
      await press(page, 'Selesai', /^Terima 1 barang/);
      await goHome(page);
      await press(page, ...STOCK, 'Barang masuk', /^Susu UHT/);
    },
  },
  'stock/deliveries/ReturnGoods.tsx': { by: (page) => press(page, 'Kembalikan ke pemasok') },
  // What was typed stays there, and would be asked for on the way out.
  'stock/StockPad.tsx': { by: [...STOCK, /^Susu Oat/, '5'], beside: ['Simpan', 'Hitung'] },
});

keysJourney('of people and their PINs', (page, server) => comeIn(page, server, 'Hendra Wijaya'), {
  'session/account/ChangePinSheet.tsx': {
    by: ['Lainnya', /^Hendra Wijaya/, 'Ubah PIN saya'],
    beside: ['Batal'],
  },
  'shift/open/RunningShiftForm.tsx': {
    // Rani starts work on a second till, and this page, still Hendra's, then goes to take over.
    by: async (page, { openTill, server }) => {
      await startWork(await openTill({}), server, 'Rani Puspita');
      await goHome(page);
      await press(page, ...SHIFT, 'Gabung atau ambil alih', 'Ambil alih', '5');
    },
    beside: ['Ambil alih'],
  },
  'team/ResetPinSheet.tsx': {
    by: [...SETTINGS, /^Tim/, 'Buka Rani Puspita', 'Buat PIN baru'],
    beside: ['Simpan'],
  },
  'team/AddPersonSheet.tsx': {
    // Nobody goes home for a function, so it does that itself. `press` knows no text fields, which
    // is why the name is filled in between two presses.
    by: async (page) => {
      await goHome(page);
      await press(page, ...SETTINGS, /^Tim/, 'Tambah orang');
      await page.getByRole('textbox', { name: 'Nama', exact: true }).last().fill('Tono');
      await press(page, 'Lanjut ke PIN');
    },
    beside: ['Simpan'],
  },
  'kit/pad/PadEntrySheet.tsx with amounts': {
    by: ['Lainnya', /^Member/, /^Ayu Wulandari/, 'Isi saldo', '5', '0', '000'],
    beside: ['Lanjut bayar'],
  },
});

// The `undefined` near the end names no business and only keeps its place, so that the past can
// follow as the fifth argument.
keysJourney(
  'of goods that are made or go bad, and of people’s hours',
  (page, server) => comeIn(page, server, 'Hendra Wijaya'),
  {
    'stock/production/ProductionPad.tsx': {
      by: [...STOCK, 'Produksi', /^Gula Aren Cair/, '5'],
      beside: ['Catat'],
    },
    'stock/expiry/WriteOffPad.tsx': {
      by: [...STOCK, 'Kedaluwarsa', /^Keju Cheddar/, '1'],
      beside: ['Buang'],
    },
    'hr/office/SettlePane.tsx': { by: [...SETTINGS, /^Absensi/, /lupa absen pulang/] },
    'hr/office/PunchForm.tsx': {
      // The check before this leaves the window at 360 × 510, hence the return to the full phone
      // size before a day is chosen.
      by: async (page) => {
        await goHome(page);
        await press(page, ...SETTINGS, /^Absensi/, /^Dimas Aryo/);
        // Today stands first, and in sight: a list that still scrolls takes no press.
        await page.setViewportSize(sizes.phone);
        // `press` would take the last day that matches, not today.
        await button(page, /^(Sen|Sel|Rab|Kam|Jum|Sab|Min) \d/).click();
        await press(page, 'Tambah absen');
      },
    },
  },
  undefined,
  ['hours', 'deliveries'],
);

keysJourney(
  'of a weight',
  (page, server) => startWork(page, server, 'Nita Lestari'),
  { 'till/line/KgSheet.tsx': { by: [/^Cuci Setrika/, '3'], beside: ['Tambah'] } },
  'Cuci Melati',
);

keysJourney(
  'of a game',
  async (page, server) => {
    await comeIn(page, server, 'Tigor Siregar');
    // The first 'Buka shift' opens the form, the second one confirms it with 200.000 in the
    // drawer.
    await press(page, ...SHIFT, 'Buka shift', '200.000', 'Buka shift');
    // The places below start only once the header shows the shift as open.
    await button(page, /^Tigor, sejak/).waitFor();
  },
  {
    'rental/unit/pages/TimePage.tsx': {
      // Starts the time at Meja 2 and opens the table again. The two places after this one work on
      // the same running rental.
      by: async (page) => {
        await press(page, 'Meja', /^Meja 2/, /^Mulai/);
        await press(page, /^Meja 2/, 'Tambah waktu', 'Menit lain');
      },
    },
    'rental/unit/pages/FinePage.tsx': {
      // '000' is one key, so the fine comes to 5.000.
      by: async (page) => {
        await press(page, /^Kembali ke/, 'Lainnya', 'Denda', 'Denda', '5', '000');
      },
      beside: ['Lanjut'],
    },
    'rental/unit/pages/DiscountPage.tsx': {
      // Escape closes what the fine left open, and only then can the way back be pressed.
      by: async (page) => {
        await leave(page);
        await press(page, /^Kembali ke/, 'Diskon sewa', 'Jumlah lain', '5', '000');
      },
      beside: ['Lanjut'],
    },
  },
  'Senja Biliar & Karaoke',
);

keysJourney(
  'of goods by weight, and of a deposit',
  async (page, server) => {
    await signIn(page, server.owner);
    await press(page, 'Lanjut', /^Ratna/);
    await enterPin(page, server.pinOf('Ratna Sari'));
    await press(page, '200.000', 'Buka shift');
  },
  {
    'till/line/WeightSheet.tsx': { by: [/^Beras Curah/], beside: ['Tambah'] },
    'preorder/visit/AheadSheet.tsx': {
      // Orders a juice, turns it into a pre-order and goes on to its deposit, where the pad is.
      by: async (page) => {
        await goHome(page);
        await press(page, /^Jus Jeruk/, /^Lihat belanjaan/, /^Ubah Jus/, 'Jadikan pre-order', /^Siap /);
        await press(page, /^Bayar Rp/, 'DP', /^DP Rp/);
      },
      beside: ['Lanjut'],
    },
  },
  'Toko Serambi',
);
