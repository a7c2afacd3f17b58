export const texts = {
  'receiptPhoto.title': '票据照片',
  'receiptPhoto.why': '日后可以看清钱花在哪里。',
  'receiptPhoto.take': '拍票据',
  'receiptPhoto.view': '查看票据照片',
  'receiptPhoto.fromGallery': '从相册选择',
  'receiptPhoto.retake': '重拍',
  'receiptPhoto.remove': '删除照片',
  'receiptPhoto.badge': '有票据照片',
  'receiptPhoto.badgeQueued': '票据照片未发送',
  'receiptPhoto.badgeFailed': '票据照片发送失败',
  'receiptPhoto.pickFailed': '照片暂时无法使用，请重试。',
  'receiptPhoto.loadFailed': '照片暂时打不开，请稍后再试。',
};
