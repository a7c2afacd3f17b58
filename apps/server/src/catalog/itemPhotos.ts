import { ItemPhoto } from '@meradin/wire/catalog/itemWrites';
import { Id, Time } from '@meradin/wire/fields';
import Type from 'typebox';
import { FileAnswer } from '../core/answer/fileAnswer.ts';
import { pictureType } from '../core/answer/pictureType.ts';
import { Bytes, Upload } from '../core/answer/upload.ts';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import { table } from '../core/store/table.ts';
import { permit } from '../session/approvals.ts';
import { changeItem, items } from './itemRows.ts';
import { menuRoutes } from './menuRoutes.ts';

const itemPhotos = table(
  'item_photos',
  Type.Object({ id: Id, type: Type.String(), content: Bytes, created_at: Time }),
  { lookups: [['id']] },
);

const PATH = '/v1/item-photos/';
const MAX_BYTES = 2 * 1024 * 1024;
/** `thumb` is the same photo for tiles and the guests' menu, which show it small. */
const body = Type.Object({ image: Upload, thumb: Type.Optional(Upload) });

/** Gives the address for `image_url`; the server's own part is added when the item is read. */
export const keepItemPhoto = (db: Db, content: Uint8Array): string =>
  PATH + db.insert(itemPhotos, { type: pictureType(content, 400), content }).id;

/** What an item keeps of an address that the server gave out; refuses all others. */
export function photoPath(db: Db, address: string): string {
  const id = address.split(PATH)[1] ?? '';
  return PATH + (db.find(itemPhotos, id)?.id ?? refuse(422, 'image_unknown'));
}

export const itemPhotoRoutes = menuRoutes('item_photos', (route) => {
  route.post(
    '/v1/items/:item_id/image',
    { who: { asks: 'menu.item.edit' }, body, answer: ItemPhoto },
    (call) => {
      const { db, params, settings } = call;
      const { id } = db.get(items, params.item_id);
      permit(call, { subject: id, capability: 'menu.item.edit' });
      const { image, thumb } = call.body;
      if (Math.max(image.bytes.length, thumb?.bytes.length ?? 0) > MAX_BYTES) refuse(413, 'too_large');
      const image_url = keepItemPhoto(db, image.bytes);
      const image_thumb_url = thumb ? keepItemPhoto(db, thumb.bytes) : null;
      changeItem(db, id, { image_url, image_thumb_url, image_ground: null });
      return { image_url: settings.url + image_url };
    },
  );

  const who = {
    anyone: 'Pages ask for pictures without a bearer. They hang on the wall of the shop anyway.',
  };
  route.open.get(`${PATH}:photo_id`, { who }, ({ store, params }) => {
    const [tenantId] = store.locate(itemPhotos, { id: params.photo_id });
    if (!tenantId) return refuse(404, 'not_found');
    const { type, content } = store.business(tenantId).get(itemPhotos, params.photo_id);
    // Another picture gets another address.
    return new FileAnswer(type, Buffer.from(content), {
      'Cache-Control': 'public, max-age=31536000, immutable',
    });
  });
});
