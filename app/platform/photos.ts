/**
 * The photos on the device. A page gets only what the user hands it in the system's own picker, so
 * there is no album to list and no permission to ask for.
 */
export interface Photos {
  /** Nothing when the user leaves the picker. */
  choose(options: { several: boolean }): Promise<File[]>;
  /** One from the system's camera, or none. */
  take(): Promise<File[]>;
}

export const browserPhotos: Photos = {
  choose: ({ several }) => ask({ multiple: several }),
  take: () => ask({ capture: 'environment' }),
};

function ask(options: Partial<HTMLInputElement>): Promise<File[]> {
  const input = document.createElement('input');
  Object.assign(input, { type: 'file', accept: 'image/*', hidden: true, ...options });
  // Outside the document some browsers drop the input, and its answer with it.
  document.body.append(input);
  return new Promise<File[]>((answer) => {
    input.onchange = () => answer([...(input.files ?? [])]);
    input.oncancel = () => answer([]);
    input.click();
  }).finally(() => input.remove());
}
