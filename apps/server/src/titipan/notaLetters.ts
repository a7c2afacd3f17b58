import { Id } from '@meradin/wire/fields';
import { NotaLetterOf } from '@meradin/wire/titipan/titipan';
import Type from 'typebox';
import { devices } from '../core/identity.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { table } from '../core/store/table.ts';
import { titipanStates } from './rows.ts';

/** The letter of each till, by the id of its device. A till that was replaced keeps its own: papers still have it. */
const notaLetters = table('nota_letters', Type.Object({ id: Id, letter: Type.String() }), {
  unique: [['letter']],
});

export const notaLetterRoutes = resource('nota_letters', (route) => {
  route.post(
    '/v1/devices/:device_id/nota-letter',
    { who: { can: 'sales.order.create' }, answer: NotaLetterOf },
    ({ db, params }) => {
      const { id } = db.get(devices, params.device_id);
      const { letter } = db.find(notaLetters, id) ?? db.insert(notaLetters, { id, letter: nextLetter(db) });
      const last = db.first(titipanStates, { nota_letter: letter }, { order: '-nota_seq' });
      return { letter, last_seq: last?.nota_seq ?? 0 };
    },
  );
});

/** A to Z, then AA: also past those that orders were numbered with before there was this list. */
function nextLetter(db: Db): string {
  const taken = new Set(db.list(notaLetters).map(({ letter }) => letter));
  for (let n = 0; ; n++) {
    const letter = letterAt(n);
    if (!taken.has(letter) && !isOnPaper(db, letter)) return letter;
  }
}

const isOnPaper = (db: Db, letter: string): boolean =>
  db.select('SELECT 1 FROM titipan_states WHERE nota_letter = :letter AND device_id IS NOT NULL LIMIT 1', {
    letter,
  }).length > 0;

export const letterAt = (n: number): string =>
  (n >= 26 ? letterAt(Math.floor(n / 26) - 1) : '') + String.fromCharCode(65 + (n % 26));
