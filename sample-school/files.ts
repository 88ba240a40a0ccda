import { string } from 'valibot';
import { guid } from './data/chance';
import { drawPicture } from './data/pictures';
import { bodyOf, endpoints } from './service/endpoints';
import { refusal } from './service/refusal';

interface Upload {
  file: File;
  /** Whose picture it is meant to be. */
  ownerId?: string | undefined;
}

/** How many bytes of files are kept; the oldest make room. */
const ROOM = 300e6;

/** Files that were sent, served back at an address of the sample. */
export class Uploads {
  readonly #kept = new Map<string, Upload>();
  #received = 0;
  #size = 0;

  /** Keeps a file and describes it as the service does. */
  keep(upload: Upload, StorageFileType: number) {
    const { name, size } = upload.file;
    const FileId = guid('upload', this.#received++);
    this.#kept.set(FileId, upload);
    this.#size += size;
    for (const [id, { file }] of this.#kept) {
      if (this.#size <= ROOM) break;
      this.#kept.delete(id);
      this.#size -= file.size;
    }
    const [Extension = ''] = /\.[^.]*$/.exec(name) ?? [];
    return { FileName: name, FileId, FileSize: size, Extension, StorageFileType, State: 1 };
  }

  get(id: string): Upload {
    const upload = this.#kept.get(id);
    if (!upload) throw refusal(404, `No file "${id}" was uploaded`);
    return upload;
  }

  /** Where a page finds the file. */
  addressOf(id: string): string {
    this.get(id);
    return `/sample/files/${id}`;
  }
}

export const files = endpoints();

files.post('/apis/platform/file/Files', async (c) => {
  const { file, type } = readForm(await c.req.formData());
  return c.json(c.env.sample.uploads.keep({ file }, type));
});

files.post('/apis/platform/file/files/multi', async (c) => {
  const { all, type } = readForm(await c.req.formData());
  return c.json(all.map((file) => c.env.sample.uploads.keep({ file }, type)));
});

/** The id is that of a child or of the signed-in user. */
files.post('/apis/platform/file/Files/avatar/:id', async (c) => {
  const ownerId = c.req.param('id');
  if (ownerId !== c.var.user.id) c.var.school.child(ownerId);
  const { file, type } = readForm(await c.req.formData());
  return c.json(c.env.sample.uploads.keep({ file, ownerId }, type));
});

files.post('/apis/g1/kids/teacher-mobile/Employees/Picture', async (c) => {
  const id = await bodyOf(c, string());
  c.var.employee.EmployeeAvatar = c.env.sample.uploads.addressOf(id);
  // Not as JSON: many a service sends a single text as it stands.
  return c.text(c.var.employee.EmployeeAvatar);
});

files.post('/apis/g1/kids/teacher-mobile/Students/Picture', async (c) => {
  const id = await bodyOf(c, string());
  const child = c.var.school.child(c.env.sample.uploads.get(id).ownerId ?? '');
  child.StudentAvatar = c.env.sample.uploads.addressOf(id);
  return c.json(child.StudentAvatar);
});

/** As at many a service, photos have an address of their own, which a page may show but not read. */
files.get('/sample/files/:id', (c) => {
  const { file } = c.env.sample.uploads.get(c.req.param('id'));
  const address = new URL(c.req.url);
  if (address.hostname === 'localhost') {
    address.hostname = '127.0.0.1';
    return c.redirect(address.href);
  }
  return c.body(file.stream(), 200, { 'Content-Type': file.type });
});

files.get('/sample/pictures/:motif/:key', (c) => {
  const { motif, key } = c.req.param();
  return c.body(drawPicture(motif, key), 200, {
    'Content-Type': 'image/svg+xml',
    'Cache-Control': 'max-age=86400',
  });
});

function readForm(form: FormData) {
  const type = Number(form.get('type') ?? Number.NaN);
  if (!Number.isInteger(type)) throw refusal(400, 'The field "type" must be a whole number');
  const all = form.getAll('file').map((part) => {
    if (typeof part === 'string' || !part.type.startsWith('image/')) {
      throw refusal(400, 'The field "file" must hold pictures');
    }
    return part;
  });
  const [file] = all;
  if (!file) throw refusal(400, 'The field "file" is missing');
  return { file, all, type };
}
