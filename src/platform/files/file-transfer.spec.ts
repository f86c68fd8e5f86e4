import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { FileTransfer } from '@/platform/files/file-transfer';

describe('an upload', () => {
  it('sends the file as a form field, however slowly, and hands back what the server says', async () => {
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
    const server = TestBed.inject(HttpTestingController);
    const upload = () => TestBed.inject(FileTransfer).upload('https://t.test/up', new File(['…'], 'ခွင့်.pdf'));

    const accepted = upload();
    const request = server.expectOne('https://t.test/up');
    expect(request.request.body.get('file')).toMatchObject({ name: 'ခွင့်.pdf', size: 3 });
    request.flush('{"filePath":"a"}');
    expect(await accepted).toBe('{"filePath":"a"}');

    vi.useFakeTimers();
    const large = TestBed.inject(FileTransfer).upload('https://t.test/up', new File([new Uint8Array(1e6)], 'a.jpg'));
    const slow = server.expectOne('https://t.test/up');
    await vi.advanceTimersByTimeAsync(400_000);
    slow.flush('there');
    expect(await large).toBe('there');

    const refused = upload();
    server.expectOne('https://t.test/up').flush('', { status: 500, statusText: 'Server Error' });
    await expect(refused).rejects.toMatchObject({ status: 500 });
  });
});
