/**
 * Indonesian messages for refused recipe and production entries, keyed by error code. The Chinese
 * table takes its type from this object, so keys change in both together. No message has a
 * placeholder to fill.
 */
export const texts = {
  'error.code.recipeCycle': 'Bahan ini dibuat dari menu ini sendiri.',
  'error.code.recipeUnitNotConvertible': 'Satuan itu tidak cocok untuk bahan ini.',
  'error.code.recipeQuantityInvalid': 'Isi jumlah di atas 0.',
  'error.code.recipeQuantityTooSmall': 'Jumlahnya terlalu kecil.',
  'error.code.recipeQuantityTooLarge': 'Jumlahnya terlalu besar.',
  'error.code.recipeYieldInvalid': 'Bagian yang terpakai antara 1 dan 100 persen.',
  'error.code.itemInRecipe': 'Masih dipakai di resep. Keluarkan dulu dari resepnya.',
  'error.code.productionWithoutRecipe': 'Isi resepnya dulu, baru catat produksinya.',
};
