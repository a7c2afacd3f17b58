import { Id, Time } from '@meradin/wire/fields';
import Type from 'typebox';
import { FileAnswer } from './core/fileAnswer.ts';
import { refuse } from './core/refusal.ts';
import { resource } from './core/resource.ts';
import type { Db } from './core/store.ts';
import { table } from './core/table.ts';
import { Bytes } from './core/upload.ts';
import { pictureType } from './pictureType.ts';

const itemPhotos = table(
  'item_photos',
  Type.Object({ id: Id, type: Type.String(), content: Bytes, created_at: Time }),
  { lookups: [['id']] },
);

const PATH = '/v1/item-photos/';

/** Gives the address for `image_url`; the server's own part is added when the item is read. */
export const keepItemPhoto = (db: Db, content: Uint8Array): string =>
  PATH + db.insert(itemPhotos, { type: pictureType(content), content }).id;

export const itemPhotoRoutes = resource('item_photos', (route) => {
  // Pictures on a page are asked for without a bearer. They hang on the wall of the shop anyway.
  route.open.get(`${PATH}:id`, ({ store, params }) => {
    const [tenantId] = store.locate(itemPhotos, { id: params.id });
    if (!tenantId) return refuse(404, 'not_found');
    const { type, content } = store.business(tenantId).get(itemPhotos, params.id);
    // Another picture gets another address.
    return new FileAnswer(type, Buffer.from(content), {
      'Cache-Control': 'public, max-age=31536000, immutable',
    });
  });
});
