"""Runs a Swift object store, which speaks S3, in one folder: FOLDER PORT."""

import ctypes
import gc
import getpass
import importlib
import os
import signal
import socket
import sys
import time

# Without this it learns to ask for names, which takes longer than all else.
os.environ["EVENTLET_NO_GREENDNS"] = "yes"
import swift.common.utils as utils


def end_with_parent():
    """Its servers leave the group of processes, so nobody else would end them."""
    ctypes.CDLL(None).prctl(1, signal.SIGKILL)


end_with_parent()
folder, port = sys.argv[1], int(sys.argv[2])
utils.SWIFT_CONF_FILE = f"{folder}/swift.conf"


def write(name, text):
    with open(f"{folder}/{name}", "w") as file:
        file.write(text)


write(
    "swift.conf",
    """
[swift-hash]
swift_hash_path_suffix = test
[storage-policy:0]
name = one
default = yes
""",
)
# They read that file when they are loaded.
from swift.common.ring import RingBuilder
from swift.common.wsgi import run_wsgi

common = f"""
[DEFAULT]
bind_ip = 127.0.0.1
workers = 0
user = {getpass.getuser()}
swift_dir = {folder}
devices = {folder}
mount_check = false
log_level = ERROR
log_address = /none
# Its parts wait for each other on a busy machine.
conn_timeout = 30
node_timeout = 60
container_update_timeout = 60
"""
kinds = ["account", "container", "object"]
os.makedirs(f"{folder}/disk", exist_ok=True)
for number, kind in enumerate(kinds, 1):
    place = dict(ip="127.0.0.1", port=port + number, device="disk")
    builder = RingBuilder(1, 1, 0)
    builder.add_dev(dict(id=0, region=1, zone=1, weight=1, **place))
    builder.rebalance()
    builder.get_ring().save(f"{folder}/{kind}.ring.gz")
    write(
        f"{kind}.conf",
        f"""{common}
bind_port = {port + number}
[pipeline:main]
pipeline = {kind}-server
[app:{kind}-server]
use = egg:swift#{kind}
""",
    )
write(
    "proxy.conf",
    f"""{common}
bind_port = {port}
[pipeline:main]
pipeline = catch_errors cache s3api tempauth bulk slo proxy-server
[app:proxy-server]
use = egg:swift#proxy
account_autocreate = true
cors_allow_origin = *
[filter:catch_errors]
use = egg:swift#catch_errors
[filter:cache]
use = egg:swift#memcache
[filter:s3api]
use = egg:swift#s3api
location = us-east-1
cors_preflight_allow_origin = *
[filter:tempauth]
use = egg:swift#tempauth
user_test_tester = testing .admin
[filter:bulk]
use = egg:swift#bulk
[filter:slo]
use = egg:swift#slo
""",
)
# What all of them need is done once, and stays where it is.
utils.eventlet_monkey_patch()
for kind in ["account", "container", "obj", "proxy"]:
    importlib.import_module(f"swift.{kind}.server")
gc.freeze()
for kind in kinds:
    if os.fork() == 0:
        end_with_parent()
        run_wsgi(f"{folder}/{kind}.conf", f"{kind}-server")
        sys.exit()
# Whoever asks before they listen hears for a minute that they are broken.
for number in range(1, len(kinds) + 1):
    while socket.socket().connect_ex(("127.0.0.1", port + number)):
        time.sleep(0.05)
run_wsgi(f"{folder}/proxy.conf", "proxy-server")
