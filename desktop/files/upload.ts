import { readFile } from 'node:fs/promises';
import type { FileUpload, UploadResult } from '../bridge/records';
import { describeError } from '../describeError';
import { readBody, webRequest } from './webRequest';

const SILENCE = 120_000;

const headerText = (text: string): string => text.replace(/[\r\n]/g, '').replace(/"/g, '\\"');

async function formPart({ name, filename, filepath, filetype }: FileUpload['files'][number]): Promise<Buffer[]> {
  const head = [
    `Content-Disposition: form-data; name="${headerText(name)}"; filename="${headerText(filename)}"`,
    `Content-Type: ${headerText(filetype || 'application/octet-stream')}`,
  ];
  return [Buffer.from(`${head.join('\r\n')}\r\n\r\n`), await readFile(filepath), Buffer.from('\r\n')];
}

/** Sends the files, whose paths have been looked at before, as one multipart form. */
export async function upload({ toUrl, files, method = 'PUT', headers }: FileUpload): Promise<UploadResult> {
  const boundary = `----FormBoundary${Date.now()}`;
  const start = Buffer.from(`--${boundary}\r\n`);
  const parts = await Promise.all(files.map(formPart));
  const body = Buffer.concat([...parts.flatMap((part) => [start, ...part]), Buffer.from(`--${boundary}--\r\n`)]);
  try {
    const response = await webRequest(new URL(toUrl), {
      method,
      headers: {
        ...headers,
        'Content-Type': `multipart/form-data; boundary=${boundary}`,
        'Content-Length': String(body.length),
      },
      body,
      silence: SILENCE,
    });
    const text = (await readBody(response)).toString('utf8');
    return { statusCode: response.statusCode ?? 500, headers: response.headers, body: text };
  } catch (error) {
    throw new Error(`Upload failed: ${describeError(error)}`);
  }
}
