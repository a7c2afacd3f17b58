/**
 * Indonesian texts for the recipe changes that come with an option. Short phrases like “tidak
 * berubah” start in lower case because they follow the dot in lineTpl.
 */
export const texts = {
  'recipe.option.lineTpl': 'Bahan · {text}',
  'recipe.option.noChange': 'tidak berubah',
  'recipe.option.manyTpl': '{n} perubahan',
  'recipe.option.titleTpl': 'Bahan untuk {name}',
  'recipe.option.hint': 'Apa yang berubah di resep kalau tamu memilih ini?',
  'recipe.option.more': 'Tambah',
  'recipe.option.less': 'Kurangi',
  'recipe.option.withoutTpl': 'Tanpa {name}',
  'recipe.option.removeTpl': 'Hapus perubahan {name}',
  'recipe.option.inDishTpl': 'Di resepnya · {amount}',
  'recipe.option.there': 'Sudah diatur di pilihan ini',
  'recipe.option.none': 'Tanpa',
};
