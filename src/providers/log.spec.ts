import { log } from './log';

describe('log', () => {
  it('shows what a request carries, and none of its secrets', () => {
    const written = vi.spyOn(console, 'info').mockReturnValue();

    log.request('serviceLogin/verify', {
      domain: 'demo',
      sessionID: 'hidden',
      otpCode: 'hidden',
      data: [{ newPassword: 'hidden', azuretoken: 'hidden', url: 'https://files.test/a.jpg?sig=hidden' }],
    });
    log.request('serviceRegistrationAPI/saveDeviceRegistrationId', { t2: 'hidden' });
    log.request('file/fileuploadMobile?sessionID=hidden', new FormData());
    log.response('servicePaySlip/getPaySlipPeriod', { amount: 'hidden' });
    log.response('serviceAttendance/getLocation', { dataList: Array(5000).fill('place') });
    log.info('No answer', new Error('Failed: https://chat.test/read?sessionID=hidden'));

    const text = written.mock.calls.flat().join('\n');
    expect(text).toContain('request serviceLogin/verify>>');
    expect(text).toContain('"domain":"demo"');
    expect(text).toContain('https://files.test/a.jpg?');
    expect(text).toContain('Failed: https://chat.test/read?');
    expect(text).toContain('(5000 in all)');
    expect(text).not.toContain('hidden');
  });
});
