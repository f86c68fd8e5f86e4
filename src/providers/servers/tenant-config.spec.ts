import { TestBed } from '@angular/core/testing';
import { Events } from '@/providers/events';
import { TenantConfig } from '@/providers/servers/tenant-config';
import { configValue } from '@/records/administration/config-list';
import { administrator, openScreen } from '@/testing/open-screen';

it('a changed configuration is told and stored; a refusal or a reply without a list changes nothing', async () => {
  const { page, server } = await openScreen('ThemePage', {}, { as: administrator });
  const config = TestBed.inject(TenantConfig);
  const told: unknown[] = [];
  TestBed.runInInjectionContext(() =>
    TestBed.inject(Events).on('configList', (list) => told.push(configValue(list, 'payslip'))),
  );
  const entries = (await config.read({}))!;

  expect(await config.updateConfigList(entries, 'payslip', 'phno')).toBe(true);
  const change = server.requests.find(({ operation }) => operation === 'serviceLogin/updateConfig');
  expect(change?.body['fcmtoken']).toBeUndefined();
  await config.refreshCopy();

  server.on('serviceLogin/updateConfig', () => ({ state: false, msgDesc: 'Not now.' }));
  server.on('serviceRegistrationAPI/getVantorConfigList', () => ({ state: true }));
  expect(await config.updateConfigList(entries, 'payslip', 'mail')).toBe(false);
  await expect.element(page.getByText('Not now.')).toBeVisible();
  expect(await config.read({})).toBeUndefined();
  server.on('serviceRegistrationAPI/getVantorConfigList', () => ({ state: true, dataList: [] }));
  expect(await config.read({})).toEqual([]);
  expect(told).toEqual(['pass', 'phno']);
  expect(configValue((await config.copy())!, 'payslip')).toBe('phno');
});

it('an older answer neither replaces a newer configuration nor is told', async () => {
  const { server } = await openScreen('ThemePage', {}, { as: administrator });
  const config = TestBed.inject(TenantConfig);
  const entries = (await config.read({}))!;
  server.on('serviceLogin/getConfigList', () => ({ dataList: entries }));
  const release = server.hold('serviceLogin/getConfigList');
  const slow = config.refreshCopy();
  expect(await config.updateConfigList(entries, 'payslip', 'phno')).toBe(true);
  release();
  await slow;
  expect(configValue((await config.copy())!, 'payslip')).toBe('phno');
});
