import { makeAutoObservable } from 'mobx';
import { pageDownloads } from '#platform/downloads.ts';
import { formatDate } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { Signs } from '../full-screen/signs';

export class ViewerController {
  readonly signs = new Signs();

  constructor(public index: number) {
    makeAutoObservable(this, { signs: false }, { autoBind: true });
  }

  show(index: number) {
    this.index = index;
  }

  save(address: string) {
    return this.signs.task(async () => {
      const isSaved = await pageDownloads().savePicture(address, pictureName());
      if (isSaved) this.signs.toasts.show('success', t('Tải hình ảnh thành công'));
    });
  }
}

let lastNamed = 0;

/** The second is part of the name, so a picture saved within the same one takes the next. */
export function pictureName(now = Date.now()): string {
  lastNamed = Math.max(now, lastNamed + 1000);
  return `image_${formatDate(new Date(lastNamed), 'yyMMdd_HHmmss')}.jpg`;
}
