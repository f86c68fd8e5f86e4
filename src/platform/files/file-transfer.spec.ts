import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { FileTransfer } from '@/platform/files/file-transfer';

describe('an upload', () => {
  it('sends the file as a form field and hands back what the server says', async () => {
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
    const server = TestBed.inject(HttpTestingController);
    const upload = () => TestBed.inject(FileTransfer).upload('https://t.test/up', new File(['…'], 'ခွင့်.pdf'));

    const accepted = upload();
    const request = server.expectOne('https://t.test/up');
    expect(request.request.body.get('file')).toMatchObject({ name: 'ခွင့်.pdf', size: 3 });
    request.flush('{"filePath":"a"}');
    expect(await accepted).toBe('{"filePath":"a"}');

    const refused = upload();
    server.expectOne('https://t.test/up').flush('', { status: 500, statusText: 'Server Error' });
    await expect(refused).rejects.toMatchObject({ status: 500 });
  });
});
