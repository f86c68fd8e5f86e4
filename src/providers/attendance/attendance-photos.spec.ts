import { TestBed } from '@angular/core/testing';
import { Camera } from '@/platform/media/camera';
import { StagedFiles } from '@/platform/files/staged-files';
import { openScreen } from '@/testing/open-screen';
import { outOfReach } from '@/testing/servers';
import { AttendancePhotos } from './attendance-photos';

const camera = { provide: Camera, useValue: { takePhoto: async () => new File(['jpeg'], 'picture.jpg') } };

describe('attendance photos', () => {
  it('go to the server under the name that the record carries', async () => {
    const { server } = await openScreen('HomePage', {}, { providers: [camera] });
    const { name } = (await TestBed.inject(AttendancePhotos).take('checkin'))!;
    expect(name).toMatch(/^Vantor_CheckIn_V-003_\d{8}_\d{6}\.jpg$/);
    await expect.poll(() => server.files.has(`checkin/${name}`)).toBe(true);
    await expect.poll(() => TestBed.inject(StagedFiles).read(name)).toBeUndefined();
  });

  it('stay on the phone when they do not arrive', async () => {
    const { page } = await openScreen(
      'HomePage',
      {},
      {
        providers: [camera],
        prepare: (server) => server.on('file/fileuploadMobile', outOfReach),
      },
    );
    const { name } = (await TestBed.inject(AttendancePhotos).take('timein'))!;
    await expect.element(page.getByText('Photo upload failed!')).toBeVisible();
    expect(await TestBed.inject(StagedFiles).read(name)).toBeDefined();
  });
});
