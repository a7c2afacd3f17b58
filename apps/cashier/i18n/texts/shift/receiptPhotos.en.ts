export const texts = {
  'receiptPhoto.title': 'Receipt photo',
  'receiptPhoto.why': 'So that everyone can see later what the money was for.',
  'receiptPhoto.take': 'Take a photo',
  'receiptPhoto.view': 'View the receipt photo',
  'receiptPhoto.fromGallery': 'From gallery',
  'receiptPhoto.retake': 'Take again',
  'receiptPhoto.remove': 'Remove photo',
  'receiptPhoto.badge': 'Has a receipt photo',
  'receiptPhoto.badgeQueued': 'Receipt photo not sent yet',
  'receiptPhoto.badgeFailed': 'Receipt photo could not be sent',
  'receiptPhoto.pickFailed': 'The photo can’t be used yet. Try again.',
  'receiptPhoto.loadFailed': 'The photo can’t be opened yet. Try again in a moment.',
};
